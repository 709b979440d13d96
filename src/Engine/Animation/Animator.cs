namespace Kelvar.Engine;

/// <summary>
/// Plays a state machine on its object and those below it. When the object is hidden it starts anew at the next showing;
/// when only this component is switched off, the pose freezes.
/// </summary>
public sealed partial class Animator : Component
{
    private Timeline? _timeline;
    private bool _over;
    private SteadyStart _start;

    /// <summary>What to play. A new one starts at once.</summary>
    [Authored]
    public AnimationController? Controller
    {
        get;
        set
        {
            Leave();
            field = value;
            (_timeline, _over) = (null, false);
            if (IsActiveAndEnabled)
            {
                Start();
            }
        }
    }

    /// <summary>Goes on where it was when the object is shown again.</summary>
    [Authored]
    public bool KeepState { get; set; }

    /// <summary>Keeps the first frames of each state, in which much may have to be drawn for the first time, from swallowing a short motion.</summary>
    [Authored]
    public bool BeginsSteadily { get; set; }

    /// <summary>The running animation, for everything that is asked less often.</summary>
    public Timeline Timeline
    {
        get
        {
            Renew();
            return _timeline ?? Start();
        }
    }

    public void SetTrigger(string name) => Timeline.SetParameter(name, 1);

    public void ResetTrigger(string name) => Timeline.SetParameter(name, 0);

    public void SetBool(string name, bool value) => Timeline.SetParameter(name, value ? 1 : 0);

    public void SetInteger(string name, int value) => Timeline.SetParameter(name, value);

    public void SetFloat(string name, float value) => Timeline.SetParameter(name, value);

    public void Play(string state, int layer = -1, float normalizedTime = 0) => Timeline.Play(state, layer, normalizedTime);

    /// <summary>Moves on by hand: by 0 to show what was just played, by more to skip ahead.</summary>
    public void Advance(float seconds) => Timeline.Update(seconds);

    public WaitForStateEntered WaitForState(string state) => new(Timeline, state);

    public WaitForStateEnded WaitForStateEnd(string state) => new(Timeline, state);

    public WaitForAnimationEvent WaitForEvent(string? name = null) => new(Timeline, name);

    protected override void OnEnabled()
    {
        _start.Begin();
        Renew();
        if (_timeline is null && Controller is not null)
        {
            Start();
        }
    }

    protected override void OnAnimate() => _timeline?.Update(BeginsSteadily ? _start.Step() : FrameTime.DeltaTime);

    protected override void OnDisabled()
    {
        if (!GameObject.ActiveInHierarchy && !KeepState)
        {
            Leave();
            _over = _timeline is not null;
        }
    }

    protected override void OnDestroyed() => Leave();

    /// <summary>Begins anew when the object is shown again. Components before this one may already set what it is to play.</summary>
    private void Renew()
    {
        if (_over && GameObject.ActiveInHierarchy)
        {
            _over = false;
            _timeline!.Rebind();
        }
    }

    private Timeline Start()
    {
        if (Controller is null)
        {
            throw new InvalidOperationException($"{this} has no animation to play. Give it one in its template.");
        }

        _timeline = new Timeline(Controller, new ObjectValues(GameObject));
        _timeline.EventReached += reached => AnimationListeners.Tell(GameObject, reached);
        _timeline.StateEntered += state =>
        {
            _start.Begin();
            StateHook.Enter(this, state);
        };
        _timeline.StateLeft += state => StateHook.Leave(this, state);
        _timeline.Announce();
        _timeline.Apply();
        return _timeline;
    }

    private void Leave() => _timeline?.Leave();
}
