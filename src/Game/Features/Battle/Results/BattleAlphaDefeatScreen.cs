using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>A great dragon still stands, with the wounds that it keeps for the next attack.</summary>
public sealed partial class BattleAlphaDefeatScreen : ResultScreen
{
    [Authored, AnimationNeeds(Parameters = ["start_result"])]
    private Animator _animator;

    [Authored] private Label _alphaName;
    [Authored] private Label[] _continueEnergy = [];
    [Authored] private RectTransform _alphaCardContainer;
    [Authored] private AlphaHealthBar _alphaHealthBar;
    [Authored] private Label _reason;
    [Authored] private Label _whatStays;
    [Authored] private GameObject _waysOfHurtTeam;
    [Authored] private GameObject _waysOfFreshTeam;

    private DragonCardUI? _cardInstance;

    public void OnGiveUpButtonClicked() => BattleDetails.GiveUp();

    /// <summary>Nothing is paid here: the player attacks from the team screen.</summary>
    public void OnContinueButtonClicked()
    {
        var energy = Battle.SetupInfo.EnergyCost;
        Spend.Some(energy.EnergyType, energy.Cost).Then(ContinueBattle);
    }

    public override void OnBackOut() => BattleDetails.GiveUp();

    protected override void OnEnabled()
    {
        _animator.SetTrigger("start_result");
        var alpha = Battle.GetWaveData(0).Dragons[0];
        SetAlpha(alpha);
        SetDamageDealt(alpha);
        SetEnergy();
        TellReason();
        OfferWays();
    }

    protected override void OnDestroyed() => DragonCardPool.GiveBack(ref _cardInstance);

    private void SetAlpha(BattleDragonData alpha)
    {
        _cardInstance ??= ApplicationFacade.GetResource<DragonCardPool>().Get();
        _cardInstance.PlaceUnder(_alphaCardContainer);
        _cardInstance.ShowDragonBasics(alpha.Data);
        EnemiesPanel.LetTell(_cardInstance, alpha);
        _alphaName.Text = LocalizationUtils.GetDragonName(alpha.DragonId);
    }

    private void SetDamageDealt(BattleDragonData alpha) =>
        _alphaHealthBar.Setup(alpha.MaxHp - Battle.BattleEndData.AlphaDealtDamage, alpha.MaxHp, alpha.Data.ClassType);

    private void SetEnergy()
    {
        var text = Numbers.Fill(LocalizationManager.GetLocalizedValue("popup_post_battle_defeat_continue_cost_btn"), Battle.SetupInfo.EnergyCost.Cost);
        foreach (var label in _continueEnergy)
        {
            label.Text = text;
        }
    }

    private void TellReason() =>
        _reason.Text = BattleDetails.IsTeamExhausted() ? "" : LocalizationManager.GetLocalizedValue("battle_result_out_of_moves");

    /// <summary>
    /// Whoever has fallen comes back in full health, and the others fight on as they are. That costs as much as a new battle with a rested team,
    /// so a hurt team is offered its rest first.
    /// </summary>
    private void OfferWays()
    {
        var isHurt = ApplicationFacade.GetManager<BattleManager>().BattleSystem.ActivePlayerDragons.Exists(static dragon => dragon.Stamina < dragon.StaminaMax);
        (_waysOfHurtTeam.Active, _waysOfFreshTeam.Active) = (isHurt, !isHurt);
        _whatStays.Text = LocalizationManager.GetLocalizedValue(isHurt ? "battle_result_team_stays" : "battle_result_damage_stays");
    }

    /// <summary>Energy that had to be bought may come when the player has given up.</summary>
    private static void ContinueBattle()
    {
        if (!ApplicationFacade.HasManager<BattleManager>())
        {
            return;
        }

        ApplicationFacade.GetManager<KelvarNavigationManager>().AddView<BattleInfoView>();
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().BattleContinueUsed.Invoke();
        ApplicationFacade.GetEventBus<AudioEventBus>().PlayMusic.Invoke();
    }
}
