using Kelvar.Data;

namespace Kelvar;

/// <summary>A row of the book.</summary>
public sealed class SpeciesData(BookFamily family, List<BodCard> bodCards)
{
    public BookFamily Family => family;

    public List<BodCard> BodCards => bodCards;

    /// <summary>What shows it, while it is in sight.</summary>
    public BookOfDragonSpeciesPanel? SpeciesPanel { get; set; }
}

/// <summary>A dragon of a row.</summary>
/// <param name="dragonData">None when the content doesn't have it.</param>
public sealed class BodCard(DragonData? dragonData)
{
    public DragonData? DragonData => dragonData;

    public CardState CardState { get; } = DragonUtils.GetCardState(dragonData);

    /// <summary>Its card, while the row is in sight.</summary>
    public DragonCardUI? DragonCardUi { get; set; }
}
