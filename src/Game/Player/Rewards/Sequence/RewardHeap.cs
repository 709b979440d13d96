using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What makes a large gain of a resource look large: a heap of it, some flying about, and a light of its own.</summary>
public sealed partial class RewardHeap : Component
{
    [Authored] private Kind[] _kinds = [];
    [Authored] private Picture _pile;
    [Authored] private Particles _burst;

    /// <returns>The light to go with it; none for a gain that makes no heap.</returns>
    public RevealLight.Shade? Show(RewardSequenceResource resource)
    {
        Hide();
        if (Array.Find(_kinds, kind => kind.Type == resource.Type && resource.Whole >= kind.From) is not { } heap)
        {
            return null;
        }

        _pile.Art = heap.Pile;
        _burst.Art = AssetDatabase.ResourceIcons.GetIcon(resource.Type)?.Icon;
        GameObject.Active = true;
        return heap.Light;
    }

    public void Hide() => GameObject.Active = false;

    /// <summary>The heap of one resource.</summary>
    public sealed partial class Kind
    {
        [Authored] public ResourceType Type { get; set; }

        /// <summary>The least amount that makes one.</summary>
        [Authored] public int From { get; set; }
        [Authored] public Sprite Pile { get; set; }
        [Authored] public RevealLight.Shade Light { get; set; }
    }
}
