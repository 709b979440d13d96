using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Takes the touches between two steps. A step points at a fixed place, so a player who wandered off while it was waiting would be shown
/// a button that isn't there. Battles, rewards, dialogues and popups stay in the player's hands, and so does the shop to which a lost battle
/// has led him: the way back into the battle lies in its bar.
/// </summary>
internal sealed class TutorialShield
{
    private Canvas? _canvas;
    private CanvasGroup? _banners;

    /// <summary>The step that is shown or waited for; none while the player is free.</summary>
    public TutorialStepInfo? Step { get; set; }

    /// <summary>Only a step that points into a popup lies above the popups.</summary>
    public static SortingLayer LayerOf(TutorialStepInfo step) => step.StepView == TutorialView.Popup ? SortingLayer.Popups : SortingLayer.Default;

    public void Update()
    {
        if (Step is not { } step || ApplicationFacade.GetModel<KelvarNavigationModel>() is not { CurrentView: { } view } screen)
        {
            _canvas?.GameObject.Active = false;
            _banners?.CatchesPointer = true;
            return;
        }

        var tutorials = ApplicationFacade.GetModel<TutorialsModel>();
        var isBesideBattle = screen.IsViewLoaded<BattleView>() && view is not (BattleView or FtueView or RewardSequenceView or DialogueView);
        if (screen.IsViewLoaded<BattleView>() && !tutorials.CanEndCurrentTutorialStep())
        {
            tutorials.HoldsBars = !isBesideBattle;
        }

        // Banners lie above everything, and each leads to another screen.
        _banners ??= screen.TopBannerRoot!.GameObject.GetOrAddComponent<CanvasGroup>();
        _banners.CatchesPointer = false;
        _canvas ??= Templates.Get<Canvas>(nameof(TutorialShield)).Instantiate(screen.ContextRoot);
        _canvas.SortingLayer = LayerOf(step);
        _canvas.GameObject.Active = view switch
        {
            _ when isBesideBattle || tutorials.LetsPlayerFindHisWay() => false,
            FtueView => !view.GameObject.Active,
            BattleView => step.ActivationTrigger?.Type is TutorialActivationTriggerType.GridEvent or TutorialActivationTriggerType.PreviousStepEnd,
            RewardSequenceView or DialogueView => false,
            _ => true,
        };
    }
}
