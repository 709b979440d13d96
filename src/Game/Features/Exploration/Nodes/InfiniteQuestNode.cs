using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The place of the nest, where the region's egg quest can be had again and again.</summary>
public sealed partial class InfiniteQuestNode : Component
{
    private InfiniteQuestNodeUI? _questNodeUI;

    /// <summary>The region has no such quest.</summary>
    public bool MustHide { get; set; }

    private InfiniteQuestNodeUI? Ui => _questNodeUI.IsAlive ? _questNodeUI : null;

    public void Set2DNodeButton(InfiniteQuestNodeUI nodeUi) => _questNodeUI = nodeUi;

    public void SetNodeReward(Entity? rewardEntity) => Ui?.Indicator.Show(rewardEntity);

    public void Show(bool show, bool introAnimation = false)
    {
        Ui?.GameObject.Active = show && !MustHide;
        if (introAnimation && Ui is { GameObject.Active: true } ui)
        {
            ui.Animator.Play("arrive");
        }
    }
}
