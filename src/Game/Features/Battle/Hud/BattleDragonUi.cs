using AudioSystem;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The card of one of the player's dragons. It rises when the ability is ready, and a tap then casts it.</summary>
public sealed partial class BattleDragonUi : BattleCharacterUI
{
    [Authored, AnimationNeeds(Parameters = ["ready", "casting", "mana", "hit", "refused", "uncharged", "threatened", "strike", "triumph", "weary", "dodge", "pointed_out"])]
    private Animator _animator;

    [Authored] private Picture _back;
    [Authored] private Picture _portrait;
    [Authored] private BattlePortrait _face;
    [Authored] private Picture _front;

    /// <summary>Around a dragon that draws all attacks to itself.</summary>
    [Authored] private GameObject _decoyFrame;

    /// <summary>Of a dragon that is charged and has to wait all the same.</summary>
    [Authored] private GameObject _waitingSign;
    [Authored] private Picture _waitingDeed;

    /// <summary>Of a charged ability.</summary>
    [Authored] private DeedSign _sign;
    [Authored] private ManaImpact _manaImpact;
    [Authored] private GameObject _tutorialArrow;
    [Authored] private Material _exhaustedMaterial;
    [Authored] private BattleAbilityInspector _inspector;
    [Authored] private AudioEvent _refusedSfx;

    /// <summary>The share of its health below which a dragon hangs its head.</summary>
    private const float WearyBelow = 0.35f;

    private ElementEffects _element = null!;
    private double _lastGem = double.NegativeInfinity;
    private int _gemsOfBlow;

    /// <summary>Moves since the ability became ready; none while it is not.</summary>
    private int? _gridActionsSinceReady;

    public bool ShowsTutorialArrow => _tutorialArrow.Active;

    /// <summary>Whether a tap uses the ability.</summary>
    public bool IsReady => Model.AbilityAnimationReady && Model.CanUseAbilityThisTurn && !IsLocked && !Model.Ability.LacksCompany();

    public override IEnumerable<RectTransform> Signs => IsReady ? base.Signs.Append(_sign.Transform) : base.Signs;

    private BattleDragonModel Model => Dragon.Model;

    public void Initialize(BattleDragon dragon, BattleProjectilesLayer layer)
    {
        var (model, bus) = (dragon.Model, dragon.EventBus);
        _element = layer.GetElement(model.ElementColor);
        (_back.Art, _front.Art) = (_element.Card, _element.CardFront);
        _manaImpact.SetColor(_element.Light);
        Sprites.Prepare(_element.ReadyCard);

        // The face that its card has everywhere else, whatever the whole dragon looks like by now.
        _face.Show(DragonArt.GetModel(model.Data.DragonId, DragonForm.BroadWing));
        _waitingDeed.Art = BattleEffectIcon.FindGlyph(model);
        _sign.Show(model);
        _inspector.ReadyInspection(dragon, _ => Explain());
        Initialize(new(AssetDatabase.GetDragonsCardAssets(model.ElementColor)), dragon, layer, model.Stamina, model.Shield, model.Spirit);

        Connections.Connect(bus.Exhausted, _ => ShowExhausted(true));
        Connections.Connect(bus.Revived, () => ShowExhausted(false));
        Connections.Connect(bus.PointedOut, Icons.PointOut);
        Connections.Connect(bus.PointedOut, () => _animator.SetTrigger("pointed_out"));
        Connections.Connect(bus.ManaTrailHit, ManaTrailHit);
        Connections.Connect(bus.HealReceived, (_, _) => ShowMood());
        Connections.Connect(bus.GemFired, OnFired);
        Connections.Connect(bus.ProjectileFired, (_, _) => OnFired(DamageType.Basic));
        Connections.Connect(bus.InitiateAbilityCast, OnInitiateAbilityCast);
        Connections.Connect(bus.SpiritSpent, () => _animator.SetBool("casting", true));
        Connections.Connect(bus.AbilityVfxTriggered, () => _animator.SetBool("casting", false));
        Connections.Connect(model.Battle.EventBus.PlayerTurnEnd, ShowAvailability);
        Connections.Connect(model.Battle.EventBus.GridReady, ShowAvailability);
        Connections.Connect(model.Battle.EventBus.GameOverSequenceReady, _ => HideTutorialArrow());
        Connections.Connect(model.Battle.EventBus.GameOverSequenceReady, _ => ShowDanger());
        if (model.Exhausted)
        {
            dragon.ForceExhaust();
        }
    }

    public void BattleClick()
    {
        if (Dragon.IsDown)
        {
            Model.Battle.EventBus.ShowNotification.Invoke(BattleRemarks.WornOut);
            return;
        }

        if (!IsReady && (IsLocked || Model.AbilityAnimationReady || Model.TurnsUncharged > 0 || Model.Ability.LacksCompany()))
        {
            BattleSounds.Play(_refusedSfx);
            _animator.SetTrigger("refused");
            Model.Battle.EventBus.CastRefused.Invoke(Model);
        }
        else if (!IsReady)
        {
            TellThatItIsUncharged();
        }
        else if (Model.Battle.AbilityInputEnabled)
        {
            if (BattleRemarks.CountTold(BattleRemarks.Ready) == 0 && !ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView())
            {
                BattleRemarks.NoteTold(BattleRemarks.Ready);
            }

            Dragon.EventBus.InitiateAbilityCast.Invoke(true);
            Model.Battle.EventBus.AbilityCast.Invoke(Model);
        }
        else
        {
            Model.Battle.EventBus.ShowNotification.Invoke("battle_float_auto_still");
        }
    }

    /// <summary>Who taps the signs of what is at work on the dragon wants to know what they mean, unless he uses the ability.</summary>
    public void OnIconsClicked()
    {
        if (IsReady)
        {
            BattleClick();
        }
        else
        {
            Explain();
        }
    }

    public void Explain() => BattleDragonTooltip.Show(Dragon);

    /// <summary>A move has been made. At the second that leaves a ready ability unused, an arrow points at the card, unless a cast would be wasted now.</summary>
    public bool TryShowTutorialArrow() => _tutorialArrow.Active = ++_gridActionsSinceReady > 1 && IsReady && Model.Ability.IsWorthCasting();

    public void HideTutorialArrow() => _tutorialArrow.Active = false;

    protected override void UpdateFromModel()
    {
        base.UpdateFromModel();
        _animator.SetBool("casting", false);
        ShowAvailability();
        ShowMood();
    }

    protected override void ShowOutlook()
    {
        base.ShowOutlook();
        ShowDanger();
    }

    protected override void OnEffectsChanged()
    {
        base.OnEffectsChanged();
        _decoyFrame.Active = Icons.Types.Contains(DragonBehaviourType.Taunt);
        ShowAvailability();
    }

    protected override void SpiritMaxed()
    {
        AbilityBecomesReadyToCast(true);
        _gridActionsSinceReady = 0;
        BattleSounds.Play(AudioEvents.Battle.GetSpiritMax());
    }

    protected override void SpiritUnmaxed()
    {
        AbilityBecomesReadyToCast(false);
        _gridActionsSinceReady = null;
    }

    protected override void DamageReceived(DamageEvent damage, bool killsTarget)
    {
        base.DamageReceived(damage, killsTarget);
        if (damage.Type == DamageType.Missed)
        {
            _animator.SetTrigger("dodge");
            return;
        }

        _animator.SetTrigger("hit");
        _face.Pull(BattlePortrait.Hurt, 0.5f);
        ShowMood();
    }

    /// <summary>
    /// The bar that has to fill moves with the card. Words are for those who may not know yet what fills it. During a turn they would have to wait, and the
    /// turn may fill it.
    /// </summary>
    private void TellThatItIsUncharged()
    {
        BattleSounds.Play(_refusedSfx);
        _animator.SetTrigger("uncharged");
        if (Model.Battle.Interactable && Model.IsAbilityAvailable() && !ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedRegion(2))
        {
            Model.Battle.EventBus.ShowNotification.Invoke("battle_float_uncharged");
        }
    }

    /// <summary>The dragon bites along with its gems, and leaps at a great blow or where more of them strike than a plain match has.</summary>
    private void OnFired(DamageType type)
    {
        const float secondsOfBlow = 0.6f;
        const int gemsOfMatch = 3;
        if (Dragon.IsDown)
        {
            return;
        }

        _gemsOfBlow = FrameTime.GameTime - _lastGem < secondsOfBlow ? _gemsOfBlow + 1 : 1;
        _lastGem = FrameTime.GameTime;
        var leaps = type == DamageType.Critical || _gemsOfBlow > gemsOfMatch;
        _animator.SetTrigger(leaps ? "triumph" : "strike");
        _face.Pull(BattlePortrait.Fierce, leaps ? 0.7f : 0.4f);
    }

    private void ManaTrailHit()
    {
        _manaImpact.Play();
        _animator.SetTrigger("mana");
    }

    private void AbilityBecomesReadyToCast(bool isReady)
    {
        Model.AbilityAnimationReady = isReady;
        HideTutorialArrow();
        ShowAvailability();
    }

    private void OnInitiateAbilityCast(bool isAsked)
    {
        _animator.SetBool("casting", isAsked);
        if (!isAsked)
        {
            _animator.SetTrigger("refused");
        }
    }

    /// <summary>Only a card that a tap would use now rises and shines. It isn't enough that the dragon is charged.</summary>
    private void ShowAvailability()
    {
        _animator.SetBool("ready", IsReady);
        _back.Art = IsReady ? _element.ReadyCard : _element.Card;
        _waitingSign.Active = Model.AbilityAnimationReady && !IsLocked && !IsReady;
        _tutorialArrow.Active &= IsReady;
    }

    /// <summary>There is still time to fell the enemy, or to heal. Whoever is led move by move can do neither, and would only wonder.</summary>
    private void ShowDanger()
    {
        if (ApplicationFacade.GetModel<TutorialsModel>().LeadsBattles)
        {
            return;
        }

        var isThreatened = Model.IsThreatened();
        Sliders.ShowComingHarm(isThreatened || BattleRemarks.KnowsStripes ? Model.GetHealthAtStake() : 0);
        _animator.SetBool("threatened", isThreatened);
    }

    private void ShowMood()
    {
        _face.IsWeary = Sliders.Health < WearyBelow * Model.StaminaMax;
        _animator.SetBool("weary", _face.IsWeary);
    }

    private void ShowExhausted(bool isExhausted)
    {
        ShowMood();
        _back.Material = _portrait.Material = _front.Material = _waitingDeed.Material = isExhausted ? _exhaustedMaterial : null;
        _animator.SetBool("threatened", false);
    }
}
