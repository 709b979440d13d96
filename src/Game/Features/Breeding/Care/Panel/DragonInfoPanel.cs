using System.Globalization;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>All that the care screen tells of its dragon, and what it would gain by the dragons that are chosen to be released.</summary>
public sealed partial class DragonInfoPanel : Component
{
    private const string Open = "open";
    private const string Hidden = "hidden";
    private const string StatsBounce = "stats_updated";
    private const string GainFormat = "+{0}";

    [Authored] private Label _nameHeader;
    [Authored] private Label _species;
    [Authored] private Picture _gem;
    [Authored] private StarTierComponentBlock _stars;
    [Authored] private ScrollView _scroll;

    /// <summary>What a sheep doesn't have.</summary>
    [Authored] private GameObject[] _dragonParts = [];
    [Authored] private BannerComponentBlock _banner;
    [Authored] private ExperienceBars _experience;
    [Authored] private GameObject _levelProgress;
    [Authored] private Label _experienceInfo;
    [Authored] private TrustComponentBlock _trust;
    [Authored] private DragonStatUI _power;
    [Authored] private DragonStatUI _attack;
    [Authored] private DragonStatUI _defense;
    [Authored] private DragonStatUI _stamina;
    [Authored] private AbilityComponentBlock _ability;
    [Authored] private BattleRolePanel _roles;
    [Authored] private GameObject _requirementsTitle;
    [Authored] private RewardComponentBlock _requirements;
    [Authored] private GameObject _maxLevel;
    [Authored] private DragonBiography _biography;
    [Authored] private ReleaseSelection _selection;
    [Authored] private Picture _abilityUpIcon;
    [Authored] private Label _abilityUpLevel;
    [Authored] private Label _abilityUpChance;
    [Authored] private Label _selectedCount;

    [Authored, AnimationNeeds(Parameters = [Open, Hidden, StatsBounce])]
    private Animator _animator;

    private PlayerDragonData _dragon = new();
    private bool _isPanelOpened;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static NurturingModel Model => ApplicationFacade.GetModel<NurturingModel>();

    public void RegisterEvents(BusConnections connections)
    {
        var events = ApplicationFacade.GetEventBus<NurturingEventBus>();
        connections.Connect(events.OpenSelection, OnOpenSelection);
        connections.Connect(events.CloseSelection, OnCloseSelection);
        _selection.Changed = RefreshPreview;
    }

    public void Setup(PlayerDragonData dragon)
    {
        var kind = (_dragon = dragon).Data!;
        var isDragon = kind.Species.CanBeTrained();
        (_nameHeader.Text, _species.Text) = (LocalizationUtils.GetDragonName(dragon.Id), LocalizationUtils.GetDragonSpecies(kind.Species));
        _gem.Art = Sprites.Get($"icons/kind_{NurturingUtils.GetColorName(kind.ClassType)}");
        _stars.ShowWithActiveTiers(isDragon ? dragon.Tier : kind.MaxTier, kind.MaxTier);
        _biography.Show(dragon);
        _dragonParts.SetActiveAll(isDragon);
        if (isDragon)
        {
            SetDragon(kind);
            SetProgress(kind);
            SetRankUpRequirements();
        }

        if (_isPanelOpened)
        {
            Model.ConsumedDragons.RemoveAll(static chosen => !Player.Dragons.ContainsKey(chosen.DragonUid));
            _selection.RefreshDragonSelection();
            RefreshPreview();
        }
    }

    public void RevealDragonSelection()
    {
        _animator.SetBool(Hidden, false);
        OnCloseSelection();
    }

    /// <summary>Leaves the screen to the dragon.</summary>
    public void HideDragonSelection() => _animator.SetBool(Hidden, true);

    public void OnSortSelection() => _selection.OnSortSelection();

    public void Clear()
    {
        _selection.Clear();
        _biography.Clear();
        _requirements.HideAndReset();
    }

    private void SetDragon(DragonData kind)
    {
        _banner.Show(kind.ClassType);
        _power.SetValue(_dragon.GetPowerRating());
        _attack.SetValue(_dragon.Attack);
        _defense.SetValue(_dragon.Defense);
        _stamina.SetValue(_dragon.MaxHp);
        _roles.ResetState();
        _roles.ShowRoleInfo(kind, description: false);
        _ability.ResetState();
        _ability.Show(kind.GetAbility()!, Math.Max(_dragon.AbilityRank, 1), hideRank: _dragon.Tier == 0, Swatches.DragonClasses.GetPalette(kind.ClassType), "");
    }

    private void SetProgress(DragonData kind)
    {
        var isAtTop = _dragon.Tier > 0 && (_dragon.IsAtMaxLevel || _dragon.IsReadyToTrain);
        _levelProgress.Active = Player.Dragons.ContainsKey(_dragon.Uid);
        _trust.HideAndReset();
        if (!_levelProgress.Active)
        {
            _trust.Show(kind, _dragon.TrustPoints);
        }

        _experience.SetReal(_dragon.FakeLevel, isAtTop ? 0 : GetShare(_dragon.Level, _dragon.ExpPoints), isAtTop || _dragon.Tier == 0);
        _experienceInfo.Text = isAtTop ? GetLocalizedValue("hatch_unlock_max_btn") : _dragon.Tier == 0 ? GetLocalizedValue("nur_train_baby") : "";
        ShowGains(_dragon.Level);
    }

    private void SetRankUpRequirements()
    {
        var isGrown = _dragon.NextTier < 1;
        (_maxLevel.Active, _requirementsTitle.Active) = (isGrown, !isGrown);
        _requirements.HideAndReset();
        if (!isGrown)
        {
            RewardComponentBlock.BaseReward[] level = _dragon.Tier > 0 ? [new RewardComponentBlock.LevelReward(_dragon.FakeNextTrainLevel)] : [];
            _requirements.Show([.. level, .. NurturingUtils.GetRequirements(_dragon, withPrice: true)], randomizedRewards: true);
        }
    }

    private void OnOpenSelection()
    {
        SetOpen(true);
        _selection.Open();
        RefreshPreview();
    }

    private void OnCloseSelection()
    {
        SetOpen(false);
        if (_dragon.Data is { } kind && kind.Species.CanBeTrained())
        {
            SetProgress(kind);
        }
    }

    private void SetOpen(bool isOpen)
    {
        _scroll.StopMovement();
        (_isPanelOpened, _scroll.Vertical, _scroll.VerticalNormalizedPosition) = (isOpen, !isOpen, 1);
        _animator.SetBool(Open, isOpen);
    }

    private void RefreshPreview()
    {
        var (gain, walk, cost) = ReleasePreview.Of(_dragon, Model.ConsumedDragons.ConvertAll(static chosen => Player.Dragons[chosen.DragonUid]));
        var shownLevel = _dragon.FakeLevel + walk.Level - Math.Min(_dragon.Level, _dragon.Data!.MaxLevel);
        _experience.SetPreview(shownLevel, GetShare(walk.Level, walk.Rest), walk.IsAtLimit);
        _experienceInfo.Text = walk.IsAtLimit ? GetLocalizedValue("hatch_unlock_max_btn")
            : gain.Experience > 0 ? string.Format(GetLocalizedValue("nur_leveling_xp_gain"), gain.Experience)
            : "";
        ShowGains(walk.Level);
        ShowChance(gain.Chance);
        var navigation = ApplicationFacade.GetEventBus<NavigationEventBus>();
        navigation.SetContextualButtonText.Invoke(cost < 1 ? GetLocalizedValue("nur_leveling_lvl_up_btn") : string.Format(GetLocalizedValue("nur_leveling_fish_cost_btn"), cost));
        navigation.SetContextualButtonAsInteractable.Invoke(cost > 0);
    }

    private void ShowGains(int level)
    {
        var (kind, tier, isHigher) = (_dragon.Data!, _dragon.Tier, level > _dragon.Level);
        Show(_power, kind.GetPowerRating(level, tier, _dragon.AbilityRank) - _dragon.GetPowerRating());
        Show(_attack, kind.GetAttack(level, tier) - _dragon.Attack);
        Show(_defense, kind.GetDefense(level, tier) - _dragon.Defense);
        Show(_stamina, kind.GetHp(level, tier) - _dragon.MaxHp);
        if (isHigher)
        {
            _animator.SetTrigger(StatsBounce);
        }

        void Show(DragonStatUI stat, int gain)
        {
            stat.SetPreviewVisible(isHigher);
            stat.SetPreview(gain, GainFormat);
        }
    }

    private void ShowChance(double chance)
    {
        _selectedCount.Text = $"{Model.ConsumedDragons.Count}/{OrvaneConfig.LoadedConfig?.NurturingConfig?.ReleasingDragonsMaxCount}";
        _abilityUpIcon.Color = Swatches.DragonClasses.GetAbilityIcon(_dragon.Data!.ClassType);
        _abilityUpLevel.Text = _dragon.AbilityRank.ToString(CultureInfo.InvariantCulture);
        _abilityUpChance.Text = chance <= 0 ? GetLocalizedValue("nur_leveling_choose")
            : _dragon.IsAtMaxAbilityRank ? GetLocalizedValue("nur_leveling_ability_max")
            : string.Format(GetLocalizedValue("nur_leveling_ability_chance_subtitle"), $"<color=#63F559>{Math.Round(100 * Math.Min(chance, 1))}");
    }

    /// <summary>Stays below a whole level, which would be the next one.</summary>
    private float GetShare(int level, int experience) => Math.Min((float)experience / Math.Max(_dragon.Data!.GetXpRequirement(level), 1), 0.99f);
}
