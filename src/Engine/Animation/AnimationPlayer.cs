namespace Kelvar.Engine;

/// <summary>
/// Plays single clips: the states of an animation, one at a time and only when told to. After its end a clip keeps its last pose.
/// </summary>
public sealed partial class AnimationPlayer : Component
{
    private readonly Dictionary<string, Timeline> _added = [];
    private Timeline? _own;
    private Timeline? _current;
    private string _clip = "";
    private SteadyStart _start;

    /// <summary>The clips to choose from. The first is the default one.</summary>
    [Authored]
    public AnimationController? Animation
    {
        get;
        set
        {
            field = value;
            _own = _current = null;
            IsPlaying = false;
        }
    }

    /// <summary>Plays the default clip each time the object is shown.</summary>
    [Authored]
    public bool PlayAutomatically { get; set; } = true;

    /// <summary>Begins the default clip where it would be by now if it had always played, for what lives on while nobody looks.</summary>
    [Authored]
    public bool FollowsClock { get; set; }

    [Authored]
    public float Speed { get; set; } = 1;

    public bool IsPlaying { get; private set; }

    /// <summary>1 from the end of a clip until the next one starts.</summary>
    public float NormalizedTime => _current?.GetState().NormalizedTime ?? 0;

    /// <summary>Makes another animation's first state playable here under a name.</summary>
    public void AddClip(string name, AnimationController animation) => _added[name] = Bind(animation);

    /// <summary>Plays a clip from its start, or the default one.</summary>
    public void Play(string clip = "") => Show(clip, 0, plays: true);

    /// <summary>Shows the last pose of a clip. Its events don't fire.</summary>
    public void SkipToEnd(string clip = "") => Show(clip, 1, plays: false);

    /// <summary>Shows the first pose of a clip without playing it.</summary>
    public void Rewind(string clip = "") => Show(clip, 0, plays: false);

    /// <summary>Keeps the pose of this moment.</summary>
    public void Stop() => IsPlaying = false;

    public bool IsPlayingClip(string clip) => IsPlaying && _clip == clip;

    protected override void OnEnabled()
    {
        if (PlayAutomatically && Animation is not null)
        {
            Show("", FollowsClock ? FindShareOfClock(Animation.Layers[0].States[0].Duration) : 0, plays: true);
        }
    }

    protected override void OnAnimate()
    {
        if (!IsPlaying)
        {
            return;
        }

        var current = _current!;
        current.Update(_start.Step() * Speed);
        var state = current.GetState();
        if (current == _current && !state.State.Loop && state.NormalizedTime >= 1)
        {
            IsPlaying = false;
        }
    }

    protected override void OnDisabled()
    {
        if (!GameObject.ActiveInHierarchy)
        {
            IsPlaying = false;
        }
    }

    private static float FindShareOfClock(double duration) => (float)(FrameTime.Provider.GetUtcNow().TimeOfDay.TotalSeconds % duration / duration);

    private void Show(string clip, float normalizedTime, bool plays)
    {
        if (FindClip(ref clip) is not { } timeline)
        {
            Log.Error($"{this} has no clip \"{clip}\".");
            return;
        }

        _current = timeline;
        _clip = clip;
        IsPlaying = plays;
        _start.Begin();
        timeline.Play(timeline == _own ? clip : timeline.GetState().Name, 0, normalizedTime);
        timeline.Apply();
    }

    private Timeline? FindClip(ref string clip)
    {
        if (Animation is not null && clip.Length == 0)
        {
            clip = Animation.Layers[0].States[0].Name;
        }

        return _added.TryGetValue(clip, out var added) ? added
            : Animation?.FindState(clip) is null ? null
            : _own ??= Bind(Animation);
    }

    private Timeline Bind(AnimationController animation)
    {
        var timeline = new Timeline(animation, new ObjectValues(GameObject)) { FollowsTransitions = false };
        timeline.EventReached += reached => AnimationListeners.Tell(GameObject, reached);
        return timeline;
    }
}
