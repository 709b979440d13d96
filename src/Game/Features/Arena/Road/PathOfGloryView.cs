/*
 * Runs the scrolling trophy road and the leaderboard's section above it. On entering, the view
 * connects to the arena's events, decides whether a climb is due, fills the section and the steps,
 * and scrolls to the player's place. The recycled list reports through ShowStep and its removal
 * callback which panels are in use, and ShowProgress redraws just those. While _rankingUpFrom has
 * a value, the panels show it in place of the real trophies and best; RankUp raises it step by
 * step, and EndRankUp hands the road back to the model.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Social.GamerId;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The trophy road: one long way up, with the champion and the first of the leaderboard at its top.</summary>
public sealed partial class PathOfGloryView : NavigationView
{
    private const int LeaderboardRows = 4;

    private readonly BusConnections _connections = new();
    /// <summary>
    /// Holds only the steps that have a panel at the moment. The others are brought up to date by
    /// ShowStep when they come into sight.
    /// </summary>
    private readonly Dictionary<ArenaStandingData, PathOfGloryRewardPanel> _panels = [];

    [Authored] private PathOfGloryRewardPanel _panelTemplate;

    /// <summary>The column of the steps, below the leaderboard's section in the scroll's content.</summary>
    [Authored] private RectTransform _steps;
    [Authored] private RectTransform _section;

    /// <summary>Reaches beyond the screen, as the isles reach beyond their steps.</summary>
    [Authored] private RectTransform _clipRect;
    [Authored] private ScrollView _scroll;
    [Authored] private AnimationCurve _scrollCurve = AnimationCurve.Line;

    /// <summary>Comes over the sky of the day as the road climbs.</summary>
    [Authored] private Picture _highSky;
    [Authored] private ArenaLeaderboardGroupPanel _leaderboardGroup;
    [Authored] private GameObject _champion;
    [Authored] private Label _championText;
    [Authored] private Label _championTrophies;

    private RecycledViews<PathOfGloryRewardPanel, ArenaStandingData>? _items;
    private PlayerInfo? _championInfo;
    private Routine? _motion;

    /// <summary>The trophies that the road shows while it is on its way to the player's.</summary>
    private int? _rankingUpFrom;

    private static ArenaModel Arena => ApplicationFacade.GetModel<ArenaModel>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>The highest first.</summary>
    private static List<ArenaStandingData> Steps => ArenaDatabase.Get().GetStandings() ?? [];

    public override IEnumerator OnEnterView()
    {
        var events = ApplicationFacade.GetEventBus<ArenaEventBus>();
        _connections.Connect(events.ScrollTo, ScrollTo);
        _connections.Connect(events.SeasonUpdated, SetUpLeaderboardSection);
        _connections.Connect(events.ArenaStorageUpdated, OnStorageUpdated);
        _connections.Connect(events.OpenSeasonRewards, OnOpenSeasonRewards);
        // Raised after the connections are made, so that an update it brings about is heard here.
        events.CheckLeaderboardRefresh.Invoke();
        SetBars();
        Initialize();
        return End();
    }

    /// <summary>The road stays where it was, so that one reward can be taken after the other.</summary>
    public override IEnumerator OnGainFocus()
    {
        SetBars();
        OnStorageUpdated();
        return End();
    }

    public override IEnumerator OnLeaveView()
    {
        Leave();
        _items!.Clear();
        _leaderboardGroup.Clear();
        return End();
    }

    public void GoToLeaderboard() => Navigation.GoToView<ArenaLeaderboardView>();

    public void OnChampionPressed() => ArenaLeaderboardGroupPanel.ShowProfile(_championInfo!);

    protected override void OnEnabled() => ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = TrackingFeature.PathOfGlory;

    /// <summary>Its routines have ended with that.</summary>
    protected override void OnDisabled()
    {
        // A climb that is cut off never reaches its own end. Without this the road would go on
        // showing a number from the middle of it, and the bars would stay held.
        if (_rankingUpFrom != null)
        {
            EndRankUp();
        }
    }

    protected override void OnLateFrame()
    {
        // The sky is absent up to a position of 0.55, half visible at 0.75 and full from 0.95 on.
        // At zero it is switched off altogether.
        var height = Math.Clamp((_scroll.VerticalNormalizedPosition - 0.55f) / 0.4f, 0, 1);
        (_highSky.Color, _highSky.GameObject.Active) = (Color.White with { A = height }, height > 0);
    }

    protected override void OnDestroyed()
    {
        Leave();
        _items?.Dispose();
    }

    private static void OnOpenSeasonRewards() => Navigation.ShowPopup<ArenaLeaderboardRewardsPopupHandler>(out _);

    private static void SetBars() => ArenaUtil.SetBars(ZazAvadadTopBar.Layout.All, ButtonLayout.PathOfGloryLayout);

    /// <summary>Attacks by others change the trophies while the player looks on.</summary>
    private void OnStorageUpdated()
    {
        SetUpLeaderboardSection();
        ShowProgress();
    }

    private void Leave()
    {
        _connections.Dispose();
        // This handler hangs on the champion's PlayerInfo and not on an event bus, so disposing
        // the connections doesn't remove it.
        _championInfo?.OnChanged -= ShowChampionName;
    }

    private void Initialize()
    {
        // The order matters: the steps are drawn with the number that PrepareRankUp sets, and the
        // scroll position needs the content's height, which is known only after LoadRewards has
        // rebuilt the layout.
        PrepareRankUp();
        SetUpLeaderboardSection();
        LoadRewards();
        _scroll.VerticalNormalizedPosition = GetLeaguePosition(_rankingUpFrom ?? ArenaModel.Trophies);
        if (_rankingUpFrom is { } from)
        {
            Move(RankUp(from, ArenaModel.Trophies));
        }
    }

    /// <summary>After a victory that has reached a step, the road begins where the player stood before.</summary>
    private void PrepareRankUp()
    {
        // With 230 trophies after a victory worth 30, the climb begins at 200. The request is read
        // and cleared in one assignment, so it is played only once.
        var won = Math.Max(ArenaModel.Shared.LastOffensiveBattle()?.TrophiesPlayer ?? 0, 0);
        (_rankingUpFrom, Arena.RankingUp) = (Arena.RankingUp ? Math.Max(ArenaModel.Trophies - won, 0) : null, false);
    }

    private void LoadRewards()
    {
        // The removal looks the panel up by its step, so it has to happen before Initialize gives
        // the panel another one.
        _items ??= new(_panelTemplate, _steps, _clipRect, ShowStep, panel => _panels.Remove(panel.Step));
        _items.Slots.SetElementSize(_panelTemplate.Transform.Size);
        _items.Clear();
        Steps.ForEach(step => _items.Insert(_items.Count, step));
        _scroll.Content.RebuildLayout();
    }

    private void ShowStep(PathOfGloryRewardPanel panel, ArenaStandingData step, int index)
    {
        _panels[step] = panel;
        // As the highest step comes first, the next index is the step below, and the last one gets
        // null.
        panel.Initialize(step, Steps.ElementAtOrDefault(index + 1)?.TrophyCount, isHighest: index == 0);
        ShowProgress(panel);
    }

    private void ShowProgress()
    {
        foreach (var panel in _panels.Values)
        {
            ShowProgress(panel);
        }
    }

    /// <summary>
    /// During a climb both numbers are the same, so no bar for the best appears, and steps that an
    /// earlier best had reached are still locked until the climb gets to them.
    /// </summary>
    private void ShowProgress(PathOfGloryRewardPanel panel) =>
        panel.SetUi(_rankingUpFrom ?? ArenaModel.Trophies, _rankingUpFrom ?? ArenaModel.Shared.HighScoreSeason);

    /// <summary>Where to scroll for so many trophies to be in the middle. Steps are equally high, however many trophies lie between them.</summary>
    private float GetLeaguePosition(int trophies)
    {
        // Since the list descends, the first match is the highest step reached.
        var reached = Math.Max(Steps.FindIndex(step => step.TrophyCount <= trophies), 0);
        // With steps at 300, 200 and 100, 150 trophies find index 2 and a share of 0.5, so the
        // place is one and a half panels below the section. The top step has none above it to
        // measure against, hence a share of 0.
        var share = reached == 0 ? 0 : (float)(trophies - Steps[reached].TrophyCount) / (Steps[reached - 1].TrophyCount - Steps[reached].TrophyCount);
        var depth = _section.Size.Y + ((reached - share) * _panelTemplate.Transform.Size.Y);
        var window = _scroll.Viewport.Size.Y;
        // A position of 1 is the top. With a content of 5000, a window of 1000 and a depth of
        // 2500, the result is 1 - 2000 / 4000 = 0.5. Near either end the middle can't be kept, and
        // the clamp stops at the edge.
        return Math.Clamp(1 - ((depth - (window / 2)) / (_scroll.Content.Size.Y - window)), 0, 1);
    }

    private void ScrollTo(bool toLeaderboards) => Move(Scroll(toLeaderboards ? 1 : GetLeaguePosition(ArenaModel.Trophies)));

    private void Move(IEnumerator motion)
    {
        // Two motions at once would both write the scroll position in each frame.
        _motion?.Stop();
        _motion = StartRoutine(HoldScroll());

        IEnumerator HoldScroll()
        {
            _scroll.StopMovement();
            // The player can't drag the road against the motion; the finally block gives the
            // scroll back afterwards.
            _scroll.Enabled = false;
            try
            {
                yield return motion;
            }
            finally
            {
                _scroll.Enabled = true;
            }
        }
    }

    private IEnumerator Scroll(float target)
    {
        var start = _scroll.VerticalNormalizedPosition;
        for (var time = 0f; time < _scrollCurve.Length; time += FrameTime.DeltaTime)
        {
            _scroll.VerticalNormalizedPosition = float.Lerp(start, target, _scrollCurve.Evaluate(time));
            yield return null;
        }

        // The loop stops before the curve's end is evaluated, so the exact target is set here.
        _scroll.VerticalNormalizedPosition = target;
    }

    /// <summary>Fills the road from step to step. Each that is reached wakes up before the way goes on.</summary>
    private IEnumerator RankUp(int from, int to)
    {
        // Held in the name of this view until EndRankUp lets go.
        Array.ForEach(ApplicationFacade.GetEventBus<NavigationEventBus>().Touch(), bar => bar.HoldBy(this));
        var passed = Steps.FindAll(step => step.TrophyCount > from && step.TrophyCount <= to).ConvertAll(static step => step.TrophyCount);
        // From 180 to 320 with steps at 200 and 300, the stops are 200, 300 and 320. If the climb
        // ends on a step, Distinct keeps it from being played twice; Order is needed because the
        // steps come highest first.
        foreach (var stop in passed.Append(to).Distinct().Order())
        {
            // Kept apart, as the field itself changes within the loop.
            var start = _rankingUpFrom!.Value;
            for (var time = 0f; time < _scrollCurve.Length; time += FrameTime.DeltaTime)
            {
                _rankingUpFrom = (int)float.Lerp(start, stop, _scrollCurve.Evaluate(time));
                _scroll.VerticalNormalizedPosition = float.Lerp(GetLeaguePosition(start), GetLeaguePosition(stop), _scrollCurve.Evaluate(time));
                ShowProgress();
                yield return null;
            }

            // The cast drops fractions, so a step may count as reached only now, right before its
            // unlocking is played.
            _rankingUpFrom = stop;
            ShowProgress();
            // The last stop may lie between two steps, and then no panel matches and nothing is
            // played.
            yield return _panels.Values.FirstOrDefault(panel => panel.Step.TrophyCount == stop)?.PlayUnlock();
        }

        // Ended before the last redraw, so that the panels return to the real trophies and best.
        EndRankUp();
        ShowProgress();
    }

    private void EndRankUp()
    {
        _rankingUpFrom = null;
        LeasedSwitch.LetGo(this);
    }

    /// <summary>The champion is that of the last season whose results stand.</summary>
    private void SetUpLeaderboardSection()
    {
        _leaderboardGroup.Show(ArenaUtil.GetLeaderboardToShow(LeaderboardRows));
        // Until the downtime begins, the current season is undecided and the previous one provides
        // the champion.
        var isDecided = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp >= Arena.SeasonData.SeasonDownTime;
        var champion = (isDecided ? Arena.SeasonData : Arena.PreviousSeasonData).TopPlayers.FirstOrDefault();
        // This method runs again with each update, so the former champion is let go before another
        // is followed; otherwise handlers would pile up.
        _championInfo?.OnChanged -= ShowChampionName;
        _champion.Active = champion != null;
        if (champion == null)
        {
            return;
        }

        _championTrophies.Text = ArenaUtil.Number(champion.Score);
        (_championInfo = PlayerInfo.GetPlayer(champion.Id)).OnChanged += ShowChampionName;
        ShowChampionName();
        // The label is written at once with what is known. If the player's data is still missing
        // it is requested, and OnChanged writes the label again.
        if (_championInfo.GamerInfo == null)
        {
            SocialManager.Instance.GetManager<GamerIdManager>().GetGamerId(champion.Id, null);
        }
    }

    private void ShowChampionName() => _championText.Text = ArenaLeaderboardPlayerEntryPanel.GetName(_championInfo!);
}
