/*
 * Callers push state in through setters that write to a control or start an animation straight
 * away. What lasts between calls is the dragon's id, the list of ability sprites and the icon load
 * under way. Sprites have to be added before one can be picked by its index. Stamina feeds both
 * the ring and its glow, and the ring's own colour limits choose the glow. Taps leave through
 * DragonUIPressed.
 */
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A fighting dragon as a round button, for where a card has no room: its face in a ring of its health, its power and its ability.</summary>
public sealed partial class DragonUI : Component
{
    private const string GlowOff = "mfx_stamina_redglow_off";
    private const string GlowQuick = "mfx_stamina_redglow_quickflash";
    private const string GlowSlow = "mfx_stamina_redglow_slowflash";
    private const string Exhausted = "Exhausted";
    private const float CrossFadeSeconds = 0.25f;

    /// <summary>
    /// Filled in the order of the AddAbilitySprite calls, which is the order SetAbilitySprite's
    /// index counts in, from zero.
    /// </summary>
    private readonly List<SpriteBundledRef> _abilitySprites = [];

    [Authored] private Button _button;
    [Authored] private Picture _portrait;
    [Authored] private Picture _abilityIcon;

    /// <summary>Its first two colours say from where on the dragon is in great danger, and in some.</summary>
    [Authored] private RadialSlider _stamina;
    [Authored] private Label _rating;
    [Authored] private GameObject _overallRating;
    [Authored] private GameObject _exhaustedLabel;
    [Authored] private Picture[] _greyWhenExhausted = [];
    [Authored] private Material _exhaustedMaterial;

    [Authored, AnimationNeeds(Parameters = ["SP1Available", "SP2Available", "SP3Available", "SPTriggered", "SPLaunched", "SPCanceled", Exhausted])]
    private Animator _effect;

    [Authored, AnimationNeeds(States = [GlowOff, GlowQuick, GlowSlow])]
    private Animator _staminaEffect;

    /// <summary>
    /// Kept so that a newer choice of icon, or the end of this component, can cancel it.
    /// </summary>
    private PromiseBase? _iconLoad;

    public event Action? DragonUIPressed;

    public string DragonId { get; set; } = "";

    /// <summary>
    /// The slider must take the value first, since its colour and the glow are both chosen from
    /// what GetValue then reads back.
    /// </summary>
    public void SetStamina(float value, float maxValue)
    {
        _stamina.SetValue(value, maxValue);
        _stamina.SetColor(_stamina.GetValue());
        SetStaminaLevelTrigger(_stamina.GetValue());
    }

    /// <summary>
    /// Needs at least two colours on the slider, lowest limit first. With limits of 0.2 and 0.5, a
    /// share of 0.1 flashes quickly, 0.2 slowly, and 0.5 not at all. Zero or less turns the glow
    /// off at once, without the cross-fade.
    /// </summary>
    public void SetStaminaLevelTrigger(float share) => _staminaEffect.Timeline.Play(
        share <= 0 ? GlowOff : share < _stamina.Colors[0].MaxValue ? GlowQuick : share < _stamina.Colors[1].MaxValue ? GlowSlow : GlowOff,
        blend: share <= 0 ? 0 : CrossFadeSeconds);

    /// <summary>
    /// Counts from zero: 0 fires SP1, 1 fires SP2, and any other number, even a negative one, fires
    /// SP3.
    /// </summary>
    public void SetSpecialAbilityAvailable(int intensity) => _effect.SetTrigger(intensity switch { 0 => "SP1Available", 1 => "SP2Available", _ => "SP3Available" });

    public void SetSpecialAbilityTriggered() => _effect.SetTrigger("SPTriggered");

    public void SetSpecialAbilityLaunched() => _effect.SetTrigger("SPLaunched");

    public void SetSpecialAbilityCanceled() => _effect.SetTrigger("SPCanceled");

    public void SetRating(int rating) => _rating.Text = Numbers.Write(rating);

    public void SetPortrait(Sprite? sprite) => _portrait.Art = sprite;

    public void AddAbilitySprite(SpriteBundledRef reference) => _abilitySprites.Add(reference);

    public void SetAbilitySprite(int index)
    {
        // Without the cancel, a slow earlier load could finish last and put its icon over the
        // newer one.
        _iconLoad?.Cancel();
        _iconLoad = _abilitySprites[index].Load()?.AddFulfilled(icon => _abilityIcon.Art = icon);
    }

    public void SetPortraitVisible(bool visible) => _portrait.GameObject.Active = visible;

    public void SetAbilityIconVisible(bool visible) => _abilityIcon.GameObject.Active = visible;

    public void SetExhausted()
    {
        Array.ForEach(_greyWhenExhausted, part => part.Material = _exhaustedMaterial);
        _abilityIcon.GameObject.Active = _stamina.GameObject.Active = _overallRating.Active = false;
        _portrait.GameObject.Active = _exhaustedLabel.Active = true;
        DisableVFX();
    }

    public void DisableVFX()
    {
        _effect.SetTrigger(Exhausted);
        // Zero stands for no stamina here, so the glow stops without a fade; the ring's value
        // stays as it was.
        SetStaminaLevelTrigger(0);
    }

    protected override void OnCreated() => _button.Click.AddListener(() => DragonUIPressed?.Invoke());

    protected override void OnDestroyed() => _iconLoad?.Cancel();
}
