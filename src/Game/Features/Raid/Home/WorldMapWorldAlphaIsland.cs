/*
 * Keeps the dragon on the raid's island in step with the latest battle. SetAlpha refreshes the
 * lock, then works out which alpha should hover, and replaces the old one only when the id
 * differs. DragonId and the instance are set and cleared together. The instance is owned here, so
 * ClearAlpha disposes it, also when the island is destroyed.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The island far out at sea, over which the alpha hovers while the guild is raiding.</summary>
public sealed partial class WorldMapWorldAlphaIsland : WorldMapSceneNodeView
{
    [Authored] private RectTransform _anchor;

    private DragonInstance? _alpha;

    /// <summary>None while the island is empty.</summary>
    public string? DragonId { get; private set; }

    /// <inheritdoc cref="WorldMapSceneView.AlphaTrack"/>
    public RectTransform? Track => _alpha == null ? null : _anchor;

    public void RefreshAlphaIsland()
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        SetLockedState(!player.IsFeatureAvailable(Feature.Guild_WorldAlpha) || !player.IsFeatureUnlocked(Feature.Guild));
    }

    public void SetAlpha()
    {
        RefreshAlphaIsland();
        var id = RaidDisplay.HasRaids && ApplicationFacade.GetModel<WorldAlphaModel>().GetLatestBattle() is { State: WorldAlphaState.InProgress } battle ? battle.AlphaId : null;
        if (id == DragonId)
        {
            return;
        }

        ClearAlpha();
        // An id without a valid species leaves the island empty and DragonId null, so the next
        // call tries it again.
        if (WorldAlphaUtil.GetSpecies(id) != DragonSpecies.Invalid)
        {
            (DragonId, _alpha) = (id, new DragonInstance(AssetDatabase.GetDragon(id), DragonForm.GorrumWing, _anchor));
        }
    }

    public void ClearAlpha()
    {
        _alpha?.Dispose();
        (DragonId, _alpha) = (null, null);
    }

    protected override void OnEnabled() => _alpha?.PlayAnim();

    protected override void OnDestroyed() => ClearAlpha();
}
