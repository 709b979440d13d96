/*
 * The card is borrowed from a shared pool, filled, and given back on reset, on destruction or
 * before another is taken. Dragons known by kind pass through ShowKind, where the caller's
 * delegate fills the card; a dragon the player owns has its own path in ShowPlayerDragon. Both
 * ready the inspector, colour the glow and show the block. The counts go on top, so they must come
 * after a card is shown.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>One dragon's card in a popup, in a glow of its colour.</summary>
public sealed partial class SingleCardComponentBlock : ObjectComponentBlock
{
    [Authored] private RectTransform _cardAnchor;
    [Authored] private ImageComponentBlock? _glowVfxBlock;

    /// <summary>
    /// Null while no card is borrowed. This block holds at most one and must give it back to the
    /// pool.
    /// </summary>
    private DragonCardUI? _dragonCard;

    /// <summary>The kind with all its stars.</summary>
    public void Show(string dragonId) => ShowKind(dragonId, static (card, kind) =>
    {
        card.ShowDragonBasics(kind);
        card.StarTiers.ShowWithActiveTiers(kind.Stars, kind.Stars);
    });

    public void Show(string dragonId, int trustPoints) => ShowKind(dragonId, (card, kind) =>
    {
        card.ShowTrustDragon(kind, trustPoints, 0);
        card.TrustImageBlock.Show();
        // A sheep's card also gets a power, which is written after the trust display.
        if (kind.Species == DragonSpecies.Sheep)
        {
            card.ShowPower(kind, 0);
        }
    });

    public void ShowBasicCardWithTrust(string dragonId) => ShowKind(dragonId, static (card, kind) => card.ShowDragonBasics(kind));

    /// <summary>
    /// The data must have its kind resolved, as the glow takes its colour from it.
    /// </summary>
    public void ShowPlayerDragon(PlayerDragonData data)
    {
        var card = TakeCard();
        card.ShowOwnedDragon(data);
        card.GetOrCreateInspector().ReadyInspection(data, DragonTooltips.Show);
        SetGlowVfxColor(data.Data!.ClassType);
        Show();
    }

    /// <summary>
    /// Does nothing while no card is held.
    /// </summary>
    public void ShowCount(int amount) => _dragonCard?.Count.Show(Numbers.Times(amount));

    public void ShowTrustAmount(int trustAmount) => _dragonCard?.Count.Show("<sprite=24>" + Numbers.Times(trustAmount));

    public void SetGlowVfxColor(DragonClass drgClass) => _glowVfxBlock?.ShowWithColor(Swatches.DragonClasses.GetPalette(drgClass).GetSwatch("Gacha_Card_Glow"));

    public override void ResetState()
    {
        _glowVfxBlock?.HideAndReset();
        DragonCardPool.GiveBack(ref _dragonCard);
    }

    protected override void OnDestroyed() => DragonCardPool.GiveBack(ref _dragonCard);

    /// <summary>
    /// An id the database does not know skips the filling, the inspector and the glow, but the
    /// block is still shown.
    /// </summary>
    private void ShowKind(string dragonId, Action<DragonCardUI, DragonData> fill)
    {
        if (DragonDatabase.Get().GetDragonById(dragonId) is { } kind)
        {
            var card = TakeCard();
            fill(card, kind);
            card.GetOrCreateInspector().ReadyInspection(kind, DragonTooltips.ShowMaxedWithCard);
            card.ShopMfx.Show();
            SetGlowVfxColor(kind.ClassType);
        }

        Show();
    }

    private DragonCardUI TakeCard()
    {
        // Returning the old card first keeps repeated calls from draining the pool.
        DragonCardPool.GiveBack(ref _dragonCard);
        _dragonCard = ApplicationFacade.GetResource<DragonCardPool>().Get();
        _dragonCard.PlaceUnder(_cardAnchor);
        return _dragonCard;
    }
}
