using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The button of a node, with a look for each of its states.</summary>
public sealed partial class ExplorationNodeUI : Component, IClickTaker
{
    [Authored] public GameObject Basic { get; set; }
    [Authored] public GameObject BasicActive { get; set; }
    [Authored] public GameObject BasicCompleted { get; set; }
    [Authored] public GameObject Boss { get; set; }
    [Authored] public GameObject BossActive { get; set; }
    [Authored] public GameObject BossCompleted { get; set; }
    [Authored] public NodeRewardIndicator Indicator { get; set; }
    [Authored] public NodeButton NodeButton { get; set; }

    [Authored, AnimationNeeds(Parameters =
    [
        "basic_show", "basic_activate", "basic_complete", "basic_activate_reward", "boss_show", "boss_activate", "boss_complete", "boss_activate_reward",
    ])]
    public Animator NodeAnimator { get; set; }

    /// <summary>The next node is seen, and glows, before the player has quite got there.</summary>
    public bool TakesClicks => ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState?.CurrentNodeState == NodeState.PreBattleDialogueSeen;

    public GameObject[] Parts => [Basic, BasicActive, BasicCompleted, Boss, BossActive, BossCompleted];
}
