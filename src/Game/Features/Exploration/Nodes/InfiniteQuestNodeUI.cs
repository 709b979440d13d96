using Kelvar.Engine;

namespace Kelvar;

/// <summary>The nest of the egg quest, as a button.</summary>
public sealed partial class InfiniteQuestNodeUI : Component
{
    [Authored] public NodeButton NodeButton { get; set; }
    [Authored] public NodeRewardIndicator Indicator { get; set; }

    [Authored, AnimationNeeds(States = ["arrive"])]
    public Animator Animator { get; set; }
}
