using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>
/// A short film in which dragons fly by and play one of a few small scenes. It closes at its end, and the player can close it sooner.
/// </summary>
public sealed partial class VideoClipView : OutsideScreen
{
    /// <summary>The scenes take turns, for who watches several in a row.</summary>
    private static int _turn = Chance.Dice.Next(byte.MaxValue);

    [Authored, AnimationNeeds(States = ["shot"])]
    private Animator _film;

    [Authored] private Puppet _dragon;
    [Authored] private Animator _wings;
    [Authored] private AnimationController _flight;
    [Authored] private Label _caption;
    [Authored] private Slider _progress;
    [Authored] private Scene[] _scenes;
    [Authored] private float _secondsPerShot;

    private Shot[] _shots = [];
    private Action? _onEnded;
    private Action? _onClosed;
    private float _seconds;
    private int _shot = -1;

    /// <summary>What nobody sees doesn't count as watched.</summary>
    public bool IsPaused { get; set; }

    /// <param name="onEnded">Runs only when the film was watched to its end, and before the other.</param>
    public static VideoClipView Play(Action onEnded, Action onClosed)
    {
        var clip = Create<VideoClipView>();
        (clip._onEnded, clip._onClosed) = (onEnded, onClosed);
        clip._shots = clip._scenes[_turn++ % clip._scenes.Length].Shots;
        clip.Open();
        clip.ShowShot(0);
        return clip;
    }

    protected override void OnFrame()
    {
        if (!IsOpen || IsPaused)
        {
            return;
        }

        _seconds += FrameTime.DeltaTime;
        _progress.Value = _seconds / (_shots.Length * _secondsPerShot);
        var shot = (int)(_seconds / _secondsPerShot);
        if (shot >= _shots.Length)
        {
            _onEnded?.Invoke();
            Close();
        }
        else if (shot != _shot)
        {
            ShowShot(shot);
        }
    }

    protected override void OnClosed() => _onClosed?.Invoke();

    private void ShowShot(int index)
    {
        _shot = index;
        _dragon.Model = DragonArt.GetModel(_shots[index].Dragon, DragonForm.BroadWing);

        // An animation is tied to the parts of the figure that it has begun with.
        _wings.Controller = _flight;
        _caption.Text = LocalizationManager.GetLocalizedValue(_shots[index].CaptionKey);
        _film.Play("shot", 0, 0);
        AudioPlayer.PlayOnce(_shots[index].Sound);
    }

    public sealed partial class Scene
    {
        [Authored] public Shot[] Shots { get; set; }
    }

    public sealed partial class Shot
    {
        [Authored] public string Dragon { get; set; }

        [Authored] public string CaptionKey { get; set; }

        [Authored] public AudioEvent? Sound { get; set; }
    }
}
