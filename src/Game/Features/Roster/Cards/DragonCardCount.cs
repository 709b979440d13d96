using Kelvar.Engine;

namespace Kelvar;

/// <summary>A dragon's card with a line below it, such as the chance to draw it.</summary>
public sealed partial class DragonCardCount : Component
{
    [Authored] private RectTransform _cardAnchor;
    [Authored] private Label _countText;

    public DragonCardUI? DragonCard { get; private set; }

    public void SetDragonCard(DragonCardUI card)
    {
        DragonCard = card;
        card.PlaceUnder(_cardAnchor);
    }

    public void SetText(string text) => _countText.Text = text;
}
