using System.Numerics;
using Kelvar.Battle;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>The numbers and words that rise from dragons.</summary>
public sealed partial class DamageTextDisplay : Component
{
    private const DamageType Heal = DamageType.Invalid;

    private const float NumberHeight = 84;
    private const float MessageWidth = 230;

    [Authored] private AnimatedEffectView _numberTemplate;
    [Authored] private AnimatedEffectView _messageTemplate;

    /// <summary>Names an ability over the dragon that casts it.</summary>
    [Authored] private AnimatedEffectView _captionTemplate;

    /// <summary>The first is also that of the types that have none.</summary>
    [Authored] private List<Look> _looks = [];

    /// <summary>Places for a number, from the middle of the dragon. The first are the best.</summary>
    [Authored] private Vector2[] _scatter;

    /// <summary>How far from the middle of the stage a text may begin.</summary>
    [Authored] private Vector2 _reach;
    [Authored] private float _messageDistance = 62;

    /// <summary>Hits of one type that land on a dragon within this time are counted up in one number.</summary>
    [Authored] private float _volleySeconds = 0.22f;

    /// <summary>The numbers that are still in the way of others.</summary>
    private readonly List<Volley> _volleys = [];

    private EffectPools Pool => field ??= new EffectPools(Transform);

    private Action<Component> Return => field ??= Pool.Return;

    /// <summary>The bus goes with its dragon, and the connection with it.</summary>
    public void ConnectEvents(BattleDragon dragon)
    {
        dragon.EventBus.DisplayDamage.Connect((damage, position) => DisplayDamage(dragon, damage, position));
        dragon.EventBus.DisplayHeal.Connect((amount, position) => DisplayNumber(dragon, amount, Heal, position));
    }

    public void DisplayCaption(string text, Vector3 position) => Display(_captionTemplate, text, StageSpace.ToStage(position), 1, _reach.X - 150);

    protected override void OnStart() => Pool.Prepare(_numberTemplate, 15);

    private static string? GetSpecialMessage(DamageType type) => type switch
    {
        DamageType.Critical => "battle_float_critical",
        DamageType.Missed => "battle_float_miss",
        DamageType.DragonMissing => "battle_float_dragon_missing",
        _ => null,
    };

    private void DisplayDamage(BattleDragon dragon, DamageEvent damage, Vector3 position)
    {
        var volley = DisplayNumber(dragon, damage.Damage, damage.Type, position);
        if (!volley.HasMessage && damage.TriggerSpecialDamageMessage && GetSpecialMessage(damage.Type) is { } key)
        {
            volley.HasMessage = true;
            Display(_messageTemplate, LocalizationManager.GetLocalizedValue(key), volley.Place - new Vector2(0, _messageDistance), 1);
        }
    }

    private Volley DisplayNumber(BattleDragon dragon, int amount, DamageType type, Vector3 position)
    {
        const float secondsInTheWay = 0.55f;
        var now = FrameTime.GameTime;
        _volleys.RemoveAll(old => now - old.Start > secondsInTheWay);
        if (_volleys.Find(open => open.Dragon == dragon && open.Type == type && now - open.Start < _volleySeconds) is not { } volley)
        {
            var look = _looks.Find(candidate => candidate.Type == type) ?? _looks[0];
            var text = Display(_numberTemplate, Format(amount, type), StageSpace.ToStage(position), look.Scale);
            text.Style = look.Style;
            volley = new Volley(dragon, type, now, text, look.Scale);
            volley.Place = FindRoom(volley, StageSpace.ToStage(position));
            text.Transform.Parent!.Position = StageSpace.ToWorld(volley.Place);
            _volleys.Add(volley);
        }

        volley.Sum += amount;
        volley.Text.Text = Format(volley.Sum, type);
        return volley;
    }

    private static string Format(long amount, DamageType type) => Numbers.Write($"{(type == Heal ? "+" : "")}{amount}");

    /// <summary>The first place at the dragon where the number covers no other, also not on their way up.</summary>
    private Vector2 FindRoom(Volley volley, Vector2 middle)
    {
        var spread = new Vector2(Math.Max(volley.Dragon.EffectScale, 1), 1);
        var places = Array.ConvertAll(_scatter, offset => KeepOnStage(middle + (offset * spread), _reach.X));
        return Array.Find(places, place => _volleys.TrueForAll(other => !Meet(volley, place, other))) is var free && free != default
            ? free
            : places[_volleys.Count % places.Length];
    }

    private bool Meet(Volley volley, Vector2 place, Volley other)
    {
        var way = place - other.Place;
        return MathF.Abs(way.X) < (GetWidth(volley) + GetWidth(other)) / 2
            && way.Y < GetDepth(volley) + other.Height + other.Lead
            && -way.Y < GetDepth(other) + volley.Height;
    }

    /// <summary>The words under a number belong to it.</summary>
    private static float GetWidth(Volley volley) => Math.Max(volley.Text.PreferredWidth * volley.Scale, GetSpecialMessage(volley.Type) is null ? 0 : MessageWidth);

    private float GetDepth(Volley volley) => volley.Height + (GetSpecialMessage(volley.Type) is null ? 0 : _messageDistance);

    private Vector2 KeepOnStage(Vector2 place, float reach) => new(Math.Clamp(place.X, -reach, reach), Math.Min(place.Y, _reach.Y));

    private Label Display(AnimatedEffectView template, string text, Vector2 place, float scale, float? reach = null)
    {
        var shown = Pool.Take(template, StageSpace.ToWorld(KeepOnStage(place, reach ?? _reach.X)), scale);
        shown.ExecuteOnAnimEnd(Return);
        shown.Text!.Text = text;
        return shown.Text;
    }

    private sealed record Volley(BattleDragon Dragon, DamageType Type, double Start, Label Text, float Scale)
    {
        public Vector2 Place { get; set; }

        public long Sum { get; set; }

        public bool HasMessage { get; set; }

        /// <summary>From the middle of the number to its edge.</summary>
        public float Height => Scale * NumberHeight / 2;

        /// <summary>How far it has risen already.</summary>
        public float Lead => Scale * Text.Transform.AnchoredPosition.Y;
    }

    /// <summary>How the numbers of one type of damage are written. The invalid type stands for healing.</summary>
    public sealed partial class Look
    {
        [Authored] public DamageType Type { get; set; }
        [Authored] public string Style { get; set; } = "damage";
        [Authored] public float Scale { get; set; } = 1;
    }
}
