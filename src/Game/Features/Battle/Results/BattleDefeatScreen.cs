using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>The team lies in the rain. What makes it stronger for nothing comes first, and then going on for runes, which saves what was found.</summary>
public sealed partial class BattleDefeatScreen : ResultScreen
{
    [Authored, AnimationNeeds(Parameters = ["start_result", "start_defeatteam"])]
    private Animator _animator;

    [Authored] private GameObject _continueScreen;
    [Authored] private GameObject _continueButton;
    [Authored] private Label _continueCostLabel;
    [Authored] private GameObject _continueHint;
    [Authored] private GameObject _priceOfLeaving;
    [Authored] private GameObject _closeButton;
    [Authored] private GameObject _soCloseContainer;
    [Authored] private Label _soCloseLabel;
    [Authored] private GameObject _loot;
    [Authored] private LootBagBlock _lootBagBlock;

    /// <summary>The team, and how far it sinks into the room that an empty bag leaves.</summary>
    [Authored] private RectTransform _scene;
    [Authored] private float _depth;

    /// <summary>In runes; <see cref="TieredQuestsModel.CannotContinue"/> when there is no going on.</summary>
    private static int ContinueCost => Battle.SetupInfo.Type switch
    {
        BattleType.TieredQuest => ApplicationFacade.GetModel<TieredQuestsModel>().GetContinueCost(Battle.SetupInfo.QuestId ?? ""),
        _ => Battle.Content.BattleConfig.ContinueCost,
    };

    public void OnGiveUpButtonClicked() => BattleDetails.GiveUp();

    /// <summary>The screen stays until the server has sold the continue, so a refusal never leaves the player without a button.</summary>
    public void OnContinueButtonClicked() => Spend.Runes(ContinueCost, LocalizationManager.GetLocalizedValue("battle_result_fight_on")).Then(ApplicationFacade.GetEventBus<BattleEventBus>().PurchaseContinue.Invoke);

    public override void OnBackOut() => BattleDetails.GiveUp();

    protected override void OnEnabled()
    {
        var isTest = Battle.SetupInfo.Type.IsTestBattleType();
        _animator.SetTrigger(isTest ? "start_defeatteam" : "start_result");
        (_continueScreen.Active, _closeButton.Active) = (!isTest, isTest);
        _continueButton.Active = _continueHint.Active = ContinueCost != TieredQuestsModel.CannotContinue;
        _continueCostLabel.Text = Numbers.Write($"{LocalizationManager.GetLocalizedValue("battle_result_fight_on")} <sprite=1>{ContinueCost}");
        ShowHowClose(ApplicationFacade.GetManager<BattleManager>());
        _lootBagBlock.ResetState();
        _loot.Active = Battle.SetupInfo.Type.IsBattleRandomLootCompatible() && !_lootBagBlock.IsEmpty;
        _scene.AnchoredPosition = new Vector2(0, _loot.Active ? 0 : -_depth);
        _priceOfLeaving.Active = !_lootBagBlock.IsEmpty;
    }

    private void ShowHowClose(BattleManager battle)
    {
        var (left, total) = (battle.GetRemainingEnemiesQty(), battle.CountEnemiesStartingFromWaveIndex(0));
        _soCloseContainer.Active = battle.Content.BattleConfig.AlmostDefeatedAllEnemiesPerc <= (double)(total - left) / total;
        _soCloseLabel.Text = Numbers.Write($"{left}/{total} {LocalizationManager.GetLocalizedValue("global_loot_rewards_enemies")}");
    }
}
