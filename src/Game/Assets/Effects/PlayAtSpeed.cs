using Kelvar.Engine;

namespace Kelvar;

/// <summary>Sets the speed of all clips that play on its object and below it.</summary>
public sealed partial class PlayAtSpeed : Component
{
    [Authored] private float _playSpeed = 1;

    private AnimationPlayer[] _players = [];

    public float PlaySpeed
    {
        get => _playSpeed;
        set
        {
            _playSpeed = value;
            foreach (var player in _players)
            {
                player.Speed = value;
            }
        }
    }

    protected override void OnCreated()
    {
        _players = [.. GetComponentsInChildren<AnimationPlayer>(includeInactive: true)];
        PlaySpeed = _playSpeed;
    }
}
