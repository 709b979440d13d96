/*
 * Maps a resource type to the RectTransform that marks where its flight ends. Five types have an
 * anchor of their own; the rest are tested with IsScale and share the scales anchor if they pass,
 * or else the profile anchor, so the switch has an answer for whatever type is asked for.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The places in the top bar to which resources fly.</summary>
public sealed partial class TopBarResourcesAnimationHandler : Component
{
    [Authored] private RectTransform _profileAnchor;
    [Authored] private RectTransform _coinsResourceAnchor;
    [Authored] private RectTransform _fishesResourceAnchor;
    [Authored] private RectTransform _runesResourceAnchor;
    [Authored] private RectTransform _medalsResourceAnchor;
    [Authored] private RectTransform _eggsResourceAnchor;
    [Authored] private RectTransform _scalesResourceAnchor;

    /// <summary>What has no counter goes to the player.</summary>
    public RectTransform GetResourceAnchor(ResourceType type) => type switch
    {
        ResourceType.Rune => _runesResourceAnchor,
        ResourceType.Coin => _coinsResourceAnchor,
        ResourceType.Fish => _fishesResourceAnchor,
        ResourceType.Egg => _eggsResourceAnchor,
        ResourceType.Medal => _medalsResourceAnchor,
        _ => type.IsScale() ? _scalesResourceAnchor : _profileAnchor,
    };
}
