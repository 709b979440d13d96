using System.Collections;
using System.Numerics;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A short text that rises over the screen and goes by itself.</summary>
public sealed partial class FloatingNotification : Component, IPointerDownHandler
{
    private const string ShowState = "Show";
    private const string StayState = "Stay";
    private const string LeaveState = "Leave";
    private const string LeaveTrigger = "leave";

    /// <summary>Of a line, when it is broken into several.</summary>
    private static readonly float[] _sharesBesideHead = [0.8f, 0.64f, 0.54f];

    /// <summary>Beside a head. A column of single words is harder to read than one that hides a horn.</summary>
    private const int MostLines = 2;

    /// <summary>Lines of this length can be read also where there are more of them.</summary>
    private const float LongLine = 540;

    /// <summary>What is no wider gains nothing by being broken.</summary>
    private const float ShortLine = 600;

    /// <summary>A line must hold one to be broken where it was.</summary>
    private const float RoomForHyphen = 20;

    /// <summary>In square units. Nobody misses so little of a face.</summary>
    private const float Glimpse = 1500;

    [Authored] private Label _text;
    [Authored] private LayoutElement _textSize;
    [Authored] private float _widest;

    /// <summary>Over the village, which has signs to tap at both sides, and the egg of its hatchery.</summary>
    [Authored] private float _widestAtHome;
    [Authored, AnimationNeeds(Parameters = [LeaveTrigger], States = [ShowState, StayState, LeaveState])] private Animator _animator;

    [Authored] private RectTransform _box;
    [Authored] private Column _paper;
    [Authored] private Insets _padding;
    [Authored] private CanvasGroup _note;

    /// <summary>The menus' bar begins there, and in a battle the gems do.</summary>
    [Authored] private float _lowest = -800;
    [Authored] private float _lowestInBattle = 270;
    [Authored] private float _height;
    [Authored] private float _heightInSky;

    /// <summary>On the map, which has the names of the region and the chapter in its sky, and below a banner.</summary>
    [Authored] private float _heightBelowNames;
    [Authored] private float _heightBelowDragon;

    /// <summary>Where a team is put together below its power, or that of both sides.</summary>
    [Authored] private float _heightBelowTeam;

    /// <summary>Right above the signs of the dragons' cards. There is room for one low line that leaves the gems in sight.</summary>
    [Authored] private float _lowestBelowGems;
    [Authored] private float _scaleBelowGems;
    [Authored] private Insets _paddingBelowGems;

    private GenericPool<FloatingNotification>? _returnPool;
    private Parameters? _shown;
    private bool _isLeaving;

    private static bool IsInBattle => ApplicationFacade.GetModel<KelvarNavigationModel>() is { CurrentPopup: null, CurrentView: BattleView };

    /// <summary>Belongs to the pool from this call on, even when it is interrupted before its first step.</summary>
    public IEnumerator Play(Parameters parameters, GenericPool<FloatingNotification> returnPool)
    {
        (_returnPool, _shown, _isLeaving) = (returnPool, null, false);
        return Show(parameters);
    }

    /// <summary>Every touch sends it away, so that it would be gone before the end of a slow tap.</summary>
    public void OnPointerDown(PointerEvent pointer)
    {
        if (_shown?.Tapped is { } follow)
        {
            _shown.IsFollowed = true;
            follow();
        }
    }

    /// <summary>Not with a jerk. But whoever taps there by now means what lies below.</summary>
    public void Leave() => (_isLeaving, _note.CatchesPointer) = (true, false);

    /// <summary>False while the screen to which it belongs is still coming.</summary>
    public bool HasCome => _shown != null;

    /// <summary>Of its paper, on the stage.</summary>
    public Rect Place => StageSpace.ToStage(_box, _box.Rect);

    /// <summary>Looks for a place on the screen as it is now.</summary>
    public void Arrange()
    {
        var isBelowGems = _shown is { IsBelowGems: true };
        Transform.LocalScale = isBelowGems ? new Vector3(_scaleBelowGems) : Vector3.One;
        _paper.Padding = isBelowGems ? _paddingBelowGems : _padding;
        if (isBelowGems)
        {
            _textSize.PreferredWidth = _text.PreferredWidth;
            _box.RebuildLayout();
            Transform.AnchoredPosition = new Vector2(0, _lowestBelowGems + (_box.Size.Y * _scaleBelowGems));
        }
        else if (_shown is { } parameters)
        {
            var width = Math.Min(_text.PreferredWidth, ApplicationFacade.GetModel<KelvarNavigationModel>() is { CurrentPopup: null, CurrentView: HomeView } ? _widestAtHome : _widest);
            var sight = new ClearSight();
            var place = Fit(width);

            // A leader may be so tall that only the sky beside him is free.
            if (IsInBattle && width > ShortLine && sight.GetHidden(place) is > Glimpse and var least)
            {
                var best = 1f;
                foreach (var share in _sharesBesideHead)
                {
                    var mayHaveMoreLines = least > Glimpse && width * share > LongLine;
                    if (sight.GetHidden(Fit(width * share)) is var hidden && hidden < least && (mayHaveMoreLines || _text.Layout.LineCount <= MostLines))
                    {
                        (best, least) = (share, hidden);
                    }
                }

                place = Fit(width * best);
            }

            Transform.AnchoredPosition = new Vector2(place.Center.X, place.Max.Y);

            Rect Fit(float widest)
            {
                _textSize.PreferredWidth = widest;
                _box.RebuildLayout();

                // Lines that share a sentence are shorter than the room that they had.
                _textSize.PreferredWidth = Math.Min(widest, _text.Letters.Width + RoomForHyphen);
                _box.RebuildLayout();
                return FindPlace(parameters, sight);
            }
        }
    }

    public void Interrupt()
    {
        GameObject.Active = false;
        _returnPool?.Pool(this);
        _returnPool = null;
    }

    /// <summary>Near the height where one looks for it, wherever it hides the least. In a battle it also goes aside for a head.</summary>
    private Rect FindPlace(Parameters parameters, ClearSight sight)
    {
        var size = _box.Size;
        if (parameters.Foot is { } foot)
        {
            return new Rect(new Vector2(-size.X / 2, foot), size);
        }

        var best = FindBestHeight(parameters);
        return sight.FindPlace(
            new Rect(new Vector2(-size.X / 2, best - size.Y), size),
            IsInBattle ? _lowestInBattle : _lowest,
            Math.Max(best, _heightInSky),
            IsInBattle ? Math.Max(0, ((StageSpace.Size.X - size.X) / 2) - ClearSight.Margin) : 0);
    }

    private float FindBestHeight(Parameters parameters)
    {
        var navigation = ApplicationFacade.GetModel<KelvarNavigationModel>();
        return parameters.IsInSky && (navigation.CurrentView is RootExplorationView || navigation.CurrentTopBanner is { GameObject.Active: true }) ? _heightBelowNames
            : parameters.IsInSky && navigation.CurrentView is not ShopView ? _heightInSky // The market's awning has a note of its own there.
            : parameters.IsBelowDragon ? _heightBelowDragon
            : navigation is { CurrentPopup: null, CurrentView: BattleInfoView or EditDefenseTeamView } ? _heightBelowTeam
            : _height;
    }

    private IEnumerator Show(Parameters parameters)
    {
        // It would lie on the last screen for as long as the next one slides over that.
        while (!_isLeaving && ApplicationFacade.GetModel<KelvarNavigationModel>().ScreenFade is { Glides: true })
        {
            yield return null;
        }

        if (_isLeaving)
        {
            // It would only flash up.
            Interrupt();
            yield break;
        }

        GameObject.Active = true;
        _text.Text = parameters.Text;
        _shown = parameters;
        _note.CatchesPointer = parameters.Tapped != null;
        Arrange();
        _animator.Play(parameters.IsInSky ? StayState : ShowState);
        parameters.Seen?.Invoke();
        while (!_isLeaving)
        {
            yield return null;
        }

        _animator.SetTrigger(LeaveTrigger);
        yield return _animator.WaitForState(LeaveState);
        yield return _animator.WaitForStateEnd(LeaveState);
        Interrupt();
    }

    /// <summary>What a feature asks to be shown.</summary>
    public sealed class Parameters
    {
        public const float UsualSecondsToGlance = 1.2f;

        public string Text { get; init; } = "";

        public float SecondsToRead => StringUtil.GetSecondsToRead(Text);

        /// <summary>Whoever goes on sooner can't have read it. By himself he may read faster than somebody on whose screen something else has come.</summary>
        public float SecondsToGlance { get; init; } = UsualSecondsToGlance;

        public string? Id { get; init; }

        /// <summary>Told nowhere else. Who leaves its screen too soon finds it on the next one.</summary>
        public bool IsNews { get; init; }

        /// <summary>News that can wait for another time when the player goes on.</summary>
        public bool IsTip { get; init; }

        /// <summary>The player has begun to read it, and knows it sooner when it comes again.</summary>
        public bool IsFamiliar { get; set; }

        /// <summary>Called when it comes into sight.</summary>
        public Action? Seen { get; init; }

        /// <summary>Called when the player has gone on before he can have read it.</summary>
        public Action? Unread { get; init; }

        /// <summary>Called when the player taps on it. Without, a tap goes to what lies below.</summary>
        public Action? Tapped { get; init; }

        /// <summary>The player has tapped on it, and so has read it.</summary>
        public bool IsFollowed { get; set; }

        /// <summary>Takes all others off the screen first.</summary>
        public bool InterruptOthers { get; init; }

        /// <summary>Lies above a battle's enemies, where it hides nothing, and so it stays until the next touch.</summary>
        public bool IsInSky { get; init; }

        /// <summary>Speaks of gems in a battle, and lies beside them instead of on a figure.</summary>
        public bool IsBelowGems { get; init; }

        /// <summary>Where its lower edge lies, in stage units, whatever it hides there. None where it looks for a place itself.</summary>
        public float? Foot { get; init; }

        /// <summary>Lies below the dragon that the player is looking after.</summary>
        public bool IsBelowDragon { get; init; }
    }
}
