using Kelvar.Engine;

namespace Kelvar;

/// <summary>Flags, flowers and lanterns around a building, which tell its level from afar.</summary>
public sealed partial class GrowthSigns : Component
{
    [Authored] private GrowthSign[] _signs = [];

    [Authored] private AnimationController _coming;

    public void Show(int level) => Array.ForEach(_signs, sign => sign.View.Active = level >= sign.Level);

    /// <summary>What that level would bring comes and goes.</summary>
    public void Offer(int level)
    {
        foreach (var sign in _signs.Where(sign => sign.Level == level))
        {
            sign.View.Active = true;
            var player = sign.View.AddComponent<AnimationPlayer>();
            player.Animation = _coming;
            player.Play();
        }
    }
}

/// <summary>What a building gets with a level, and keeps.</summary>
public sealed partial class GrowthSign
{
    [Authored]
    public int Level { get; set; }

    [Authored]
    public GameObject View { get; set; }
}
