using System.Globalization;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>The numbers and words that rise from dragons.</summary>
public sealed partial class DamageTextDisplay : Component
{
    private const DamageType Heal = DamageType.Invalid;

    [Authored] private AnimatedEffectView _numberTemplate;
    [Authored] private AnimatedEffectView _messageTemplate;

    /// <summary>Names an ability over the dragon that casts it.</summary>
    [Authored] private AnimatedEffectView _captionTemplate;

    /// <summary>The first is also that of the types that have none.</summary>
    [Authored] private List<Look> _looks = [];

    /// <summary>From the middle of the dragon, in turn: the numbers of one volley don't cover each other.</summary>
    [Authored] private Vector2[] _scatter;

    /// <summary>How far from the middle of the stage a text may begin.</summary>
    [Authored] private Vector2 _reach;
    [Authored] private float _messageDistance = 62;

    private readonly Dictionary<BattleDragonEventBus, (int Count, double Time)> _lastShown = [];

    private EffectPools Pool => field ??= new EffectPools(Transform);

    private Action<Component> Return => field ??= Pool.Return;

    /// <summary>The bus goes with its dragon, and the connection with it.</summary>
    public void ConnectEvents(BattleDragon dragon)
    {
        var bus = dragon.EventBus;
        if (_lastShown.TryAdd(bus, default))
        {
            bus.DisplayDamage.Connect((damage, position) => DisplayDamage(damage, Scatter(dragon, position)));
            bus.DisplayHeal.Connect((amount, position) => DisplayNumber($"+{amount}", Heal, Scatter(dragon, position)));
        }
    }

    public void DisplayCaption(string text, Vector3 position) => Display(_captionTemplate, text, position, 1, _reach.X - 150);

    protected override void OnStart() => Pool.Prepare(_numberTemplate, 15);

    private static string? GetSpecialMessage(DamageType type) => type switch
    {
        DamageType.Critical => "battle_float_critical",
        DamageType.Missed => "battle_float_miss",
        DamageType.DragonMissing => "battle_float_dragon_missing",
        _ => null,
    };

    private Vector3 Scatter(BattleDragon dragon, Vector3 position)
    {
        const float volleySeconds = 0.7f;
        var bus = dragon.EventBus;
        var (count, time) = _lastShown[bus];
        count = FrameTime.GameTime - time < volleySeconds ? count : 0;
        _lastShown[bus] = (count + 1, FrameTime.GameTime);
        return position + StageSpace.ToWorld(_scatter[count % _scatter.Length] * new Vector2(Math.Max(dragon.EffectScale, 1), 1));
    }

    private void DisplayDamage(DamageEvent damage, Vector3 position)
    {
        DisplayNumber(damage.Damage.ToString(CultureInfo.InvariantCulture), damage.Type, position);
        if (damage.TriggerSpecialDamageMessage && GetSpecialMessage(damage.Type) is { } key)
        {
            var below = position - StageSpace.ToWorld(new Vector2(0, _messageDistance));
            Display(_messageTemplate, LocalizationManager.GetLocalizedValue(key), below, 1, _reach.X);
        }
    }

    private void DisplayNumber(string text, DamageType type, Vector3 position)
    {
        var look = _looks.Find(candidate => candidate.Type == type) ?? _looks[0];
        Display(_numberTemplate, text, position, look.Scale, _reach.X).Style = look.Style;
    }

    private Label Display(AnimatedEffectView template, string text, Vector3 position, float scale, float reach)
    {
        var place = StageSpace.ToStage(position);
        var shown = Pool.Take(template, StageSpace.ToWorld(new Vector2(Math.Clamp(place.X, -reach, reach), Math.Min(place.Y, _reach.Y))), scale);
        shown.ExecuteOnAnimEnd(Return);
        shown.Text!.Text = text;
        return shown.Text;
    }

    /// <summary>How the numbers of one type of damage are written. The invalid type stands for healing.</summary>
    public sealed partial class Look
    {
        [Authored] public DamageType Type { get; set; }
        [Authored] public string Style { get; set; } = "damage";
        [Authored] public float Scale { get; set; } = 1;
    }
}
