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

    /// <summary>From the middle of the dragon, in turn: numbers that are seen together don't cover each other.</summary>
    [Authored] private Vector2[] _scatter;

    /// <summary>How far from the middle of the stage a text may begin.</summary>
    [Authored] private Vector2 _reach;
    [Authored] private float _messageDistance = 62;

    /// <summary>Hits of one type that land on a dragon within this time are counted up in one number.</summary>
    [Authored] private float _volleySeconds = 0.22f;

    private EffectPools Pool => field ??= new EffectPools(Transform);

    private Action<Component> Return => field ??= Pool.Return;

    /// <summary>The bus goes with its dragon, and the connection with it.</summary>
    public void ConnectEvents(BattleDragon dragon)
    {
        var volleys = new List<Volley>();
        dragon.EventBus.DisplayDamage.Connect((damage, position) => DisplayDamage(dragon, volleys, damage, position));
        dragon.EventBus.DisplayHeal.Connect((amount, position) => DisplayNumber(dragon, volleys, amount, Heal, position));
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

    private void DisplayDamage(BattleDragon dragon, List<Volley> volleys, DamageEvent damage, Vector3 position)
    {
        var volley = DisplayNumber(dragon, volleys, damage.Damage, damage.Type, position);
        if (!volley.HasMessage && damage.TriggerSpecialDamageMessage && GetSpecialMessage(damage.Type) is { } key)
        {
            volley.HasMessage = true;
            var below = volley.Text.Transform.Parent!.Position - StageSpace.ToWorld(new Vector2(0, _messageDistance));
            Display(_messageTemplate, LocalizationManager.GetLocalizedValue(key), below, 1, _reach.X);
        }
    }

    private Volley DisplayNumber(BattleDragon dragon, List<Volley> volleys, int amount, DamageType type, Vector3 position)
    {
        const float secondsInTheWay = 0.55f;
        var now = FrameTime.GameTime;
        volleys.RemoveAll(old => now - old.Start > secondsInTheWay);
        if (volleys.Find(open => open.Type == type && now - open.Start < _volleySeconds) is not { } volley)
        {
            var look = _looks.Find(candidate => candidate.Type == type) ?? _looks[0];
            var offset = _scatter[volleys.Count % _scatter.Length] * new Vector2(Math.Max(dragon.EffectScale, 1), 1);
            volleys.Add(volley = new Volley(type, now, Display(_numberTemplate, "", position + StageSpace.ToWorld(offset), look.Scale, _reach.X)));
            volley.Text.Style = look.Style;
        }

        volley.Sum += amount;
        volley.Text.Text = Numbers.Write($"{(type == Heal ? "+" : "")}{volley.Sum}");
        return volley;
    }

    private Label Display(AnimatedEffectView template, string text, Vector3 position, float scale, float reach)
    {
        var place = StageSpace.ToStage(position);
        var shown = Pool.Take(template, StageSpace.ToWorld(new Vector2(Math.Clamp(place.X, -reach, reach), Math.Min(place.Y, _reach.Y))), scale);
        shown.ExecuteOnAnimEnd(Return);
        shown.Text!.Text = text;
        return shown.Text;
    }

    private sealed record Volley(DamageType Type, double Start, Label Text)
    {
        public long Sum { get; set; }

        public bool HasMessage { get; set; }
    }

    /// <summary>How the numbers of one type of damage are written. The invalid type stands for healing.</summary>
    public sealed partial class Look
    {
        [Authored] public DamageType Type { get; set; }
        [Authored] public string Style { get; set; } = "damage";
        [Authored] public float Scale { get; set; } = 1;
    }
}
