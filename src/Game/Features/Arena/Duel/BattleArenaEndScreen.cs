/*
 * Shows the result of the last offensive duel as soon as the screen is enabled, and picks a tip
 * when it was lost. In the arena tutorial a routine also holds the continue button back until the
 * opening animation has been seen. The button's Interactable is the shared gate: the back action
 * obeys it too, and both ways end in MoveEndSequence.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>The end of a duel, won or lost, with the trophies and medals that it has brought.</summary>
public sealed partial class BattleArenaEndScreen : ResultScreen
{
    private const float SecondsToLook = 0.5f;

    [Authored, AnimationNeeds(Parameters = ["victory", "defeat"], Events = ["VictoryOpened", "DefeatOpened"])]
    private Animator _animator;

    [Authored] private GameObject _victory;
    [Authored] private GameObject _defeat;
    [Authored] private Label _medalsCount;
    [Authored] private Label _trophiesCount;
    [Authored] private Button _continueButton;

    /// <summary>Why the duel was lost, or what helps next time. Whoever fled knows why.</summary>
    [Authored] private Label _reason;

    public void OnContinueButtonClicked() => MoveEndSequence();

    public override void OnBackOut()
    {
        if (_continueButton.Interactable)
        {
            MoveEndSequence();
        }
    }

    protected override void OnEnabled()
    {
        // Without a recorded battle an empty one is shown, so the lines below needn't check for
        // null.
        var battle = ArenaModel.Shared.LastOffensiveBattle() ?? new ArenaBattleData();
        (_victory.Active, _defeat.Active) = (battle.PlayerWon, !battle.PlayerWon);
        (_medalsCount.Text, _trophiesCount.Text) = (ArenaUtil.Number(battle.MedalsPlayer), ArenaUtil.Signed(battle.TrophiesPlayer));
        _trophiesCount.Color = battle.PlayerWon ? Swatches.Arena.GetTextVictory() : Swatches.Arena.GetTextDefeat();
        _reason.Text = battle.PlayerWon ? "" : GiveTip();
        _animator.SetTrigger(battle.PlayerWon ? "victory" : "defeat");
        if (ApplicationFacade.GetModel<TutorialsModel>().IsInArenaTutorial())
        {
            StartRoutine(WaitForAnimationDone(battle.PlayerWon ? "VictoryOpened" : "DefeatOpened"));
        }
    }

    /// <summary>What beat the player, or what the dragons that fought could learn. Of eggs and draws he hears elsewhere.</summary>
    private static string GiveTip()
    {
        // Asked only after a defeat: dragons still active then mean that the player gave up.
        // Without a BattleManager he counts as not having fled.
        var hasFled = ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.BattleSystem.ActivePlayerDragons.Count > 0;
        // The first text found wins: the reason for the defeat, then advice that concerns a
        // certain dragon, then a general tip. Whoever fled skips the first and gets an empty text
        // for the last.
        return (hasFled ? null : DefeatReason.Find(Battle))
            ?? WayToGrow.FindAll(Battle.PlayerTeam.OfType<PlayerDragonData>()).FirstOrDefault(static way => way.Dragon != null)?.Text
            ?? (hasFled ? "" : LocalizationManager.GetLocalizedValue("arena_defeat_tip"));
    }

    private IEnumerator WaitForAnimationDone(string opened)
    {
        // Locked before the first wait, so that neither the button nor going back can skip the
        // animation.
        _continueButton.Interactable = false;
        yield return _animator.WaitForEvent(opened);
        yield return new WaitForSeconds(SecondsToLook);
        _continueButton.Interactable = true;
        // Raised last, so whoever listens finds the button usable again.
        ApplicationFacade.GetEventBus<TutorialsEventBus>().AnimationDone.Invoke();
    }
}
