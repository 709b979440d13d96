using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Teams of five, on pages to swipe through. It keeps who stands where, and its host draws the cards and decides what a tap does.
/// It never changes the player's teams.
/// </summary>
public sealed partial class TeamPanel : Component
{
    /// <summary>The key of the text for the button of an empty team.</summary>
    public const string WhyNobodyGoes = "battle_team_float_nobody";

    private const float FlightSeconds = 0.22f;
    private const float LandingScale = 1.1f;
    private const float CountUpSeconds = 0.3f;

    private readonly List<List<ButtonData>> _teams = [];
    private readonly List<List<string>> _allTeamDragonUids = [];

    [Authored] private ImageComponentBlock[] _panelBackgroundImages = [];
    [Authored] private ImageComponentBlock _panelGlowImage;
    [Authored] private GameObject _teamContentTemplate;
    [Authored] private UIScrollable _scrollRoot;
    [Authored] private AudioEvent? _scrollSfx;
    [Authored] private RectTransform _contentRoot;
    [Authored] private float _cardPitch = 224;
    [Authored] private Label? _teamTitle;
    [Authored] private Label? _teamPowerText;
    [Authored] private Picture _ribbon;
    [Authored] private Sprite _arenaRibbon;
    [Authored] private GameObject _scrollIndicator;
    [Authored] private PageDot[] _dots = [];

    private LocalDragonCardPool? _dragonCardPool;
    private Action<string, DragonCardUI>? _onDragonCardPressed;
    private Action<ButtonData>? _onDragonCardSet;
    private Action<IInspectable>? _onDragonInspect;
    private Routine? _countUp;
    private Routine? _landing;
    private int _shownPower;
    private bool _canTurn = true;

    public int SelectedTeamIndex { get; private set; }

    public UIScrollableEventBus ScrollEventBus => _scrollRoot.EventBus;

    /// <summary>False for the teams of another player: turning their pages doesn't choose the player's own team.</summary>
    public bool IsPlayer { get; set; } = true;

    /// <summary>The player's dragons are shown below, and join when they are tapped.</summary>
    public bool IsEditable { get; set; }

    /// <summary>Those of the team in sight.</summary>
    public IEnumerable<DragonCardUI> Cards => Selected.Select(static slot => slot.Button).OfType<DragonCardUI>();

    private List<ButtonData> Selected => _teams[SelectedTeamIndex];

    public static void TellHowToFill() =>
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(LocalizationManager.GetLocalizedValue("battle_team_float_empty"));

    /// <summary>For hosts that have cleared the listeners of <see cref="ScrollEventBus"/>.</summary>
    public void BindScrollSelector()
    {
        ScrollEventBus.OnSelectedIndexChange.Disconnect(ShowTeam);
        ScrollEventBus.OnSelectedIndexChange.Connect(ShowTeam);
    }

    /// <param name="onDragonCardSet">Draws a place on its card, which is empty by then.</param>
    public void SetOnClickActions(Action<string, DragonCardUI>? onSelect, Action<ButtonData>? onDragonCardSet, Action<IInspectable>? onInspection)
    {
        _onDragonCardPressed = onSelect;
        _onDragonCardSet = onDragonCardSet;
        _onDragonInspect = onInspection;
    }

    /// <summary>Fills a page, and makes it first if it isn't there.</summary>
    public void SetTeamContentData(int index, IReadOnlyList<PlayerDragonData?> dragons)
    {
        while (_teams.Count <= index)
        {
            AddNewCardSet();
        }

        for (var position = 0; position < PlayerTeamData.TeamSize; position++)
        {
            Fill(index, position, dragons.ElementAtOrDefault(position));
        }
    }

    public void SetTeamPower(int index)
    {
        _countUp?.Stop();
        ShowPower(PowerOf(index));
    }

    /// <summary>The player has turned to a page.</summary>
    public void ShowTeam(int index)
    {
        SetCurrentTeam(index, skipPlayerModelUpdate: false);
        SetTeamPower(index);
        AudioPlayer.PlayOnce(_scrollSfx);
    }

    /// <summary>The pages stay where they are until <see cref="SnapToCurrentTeam"/>.</summary>
    public void SetCurrentTeam(int index, bool skipPlayerModelUpdate)
    {
        SelectedTeamIndex = index;
        for (var i = 0; i < _dots.Length; i++)
        {
            _dots[i].GameObject.Active = i < _teams.Count;
            _dots[i].SetFilledImageVisibility(i == index);
        }

        SetTeamTitle(index);
        if (!IsPlayer)
        {
            return;
        }

        ApplicationFacade.GetEventBus<ZazAvadadEventBus>().CurrentTeamChanged.Invoke(index);
        if (!skipPlayerModelUpdate)
        {
            ApplicationFacade.GetModel<PlayerModel>().CurrentlySelectedTeamIndex = index;
        }
    }

    public void SetTeamTitle(int index) =>
        _teamTitle?.Text = Numbers.Fill(LocalizationManager.GetLocalizedValue("global_battle_team_title"), index + 1);

    /// <summary>For a team that is none of the player's numbered ones.</summary>
    public void SetTeamTitle(string title) => _teamTitle?.Text = title;

    public void SnapToCurrentTeam()
    {
        if (GameObject.ActiveInHierarchy)
        {
            _contentRoot.RebuildLayout();
            _scrollRoot.SnapToIndex(SelectedTeamIndex);
        }
    }

    /// <summary>Otherwise the player stays with the team that he sees.</summary>
    public void AllowTurning(bool isAllowed)
    {
        _scrollIndicator.Active = _canTurn = isAllowed;
        _scrollRoot.SetCanScroll(_canTurn && _teams.Count > 1);
    }

    public void SetupPvpBackground()
    {
        Array.ForEach(_panelBackgroundImages, static cloth => cloth.ShowWithColor(Swatches.BattleInfoView.GetArenaPanelBackground()));
        _panelGlowImage.ShowWithColor(Swatches.BattleInfoView.GetArenaPanelBackgroundGlow());
        _ribbon.Art = _arenaRibbon;
    }

    /// <summary>One for each place; an empty one for an empty place.</summary>
    public List<string> GetDragonsUidForCurrentlySelectedTeam() => _allTeamDragonUids[SelectedTeamIndex];

    public List<List<string>> GetTeamsUids() => _allTeamDragonUids;

    public List<PlayerDragonData?> GetCurrentlySelectedTeamDragons() => Selected.ConvertAll(static slot => slot.DragonData?.PlayerDragon);

    public List<ButtonData> GetCurrentlySelectedTeamButtonData() => Selected;

    public int GetCurrentlySelectedTeamMembersCount() => Selected.Count(static slot => !slot.IsEmptyCard);

    public bool IsDragonGuest(string uid) => GetCurrentlySelectedTeamDragons().Exists(dragon => dragon is { IsGuest: true } && dragon.Uid == uid);

    /// <summary>Into the first empty place, if there is one.</summary>
    /// <param name="from">Where in the world it was picked; its card flies from there.</param>
    public void AddDragonToCurrentTeam(PlayerDragonData dragon, Vector3? from = null)
    {
        if (Selected.Find(static slot => slot.IsEmptyCard) is { } free)
        {
            AddDragonToCurrentTeamAtPosition(dragon, free.Index, from);
        }
    }

    public void AddDragonToCurrentTeamAtPosition(PlayerDragonData dragon, int position, Vector3? from = null)
    {
        _landing?.Stop();
        Fill(SelectedTeamIndex, position, dragon);
        CountPower();
        if (GameObject.ActiveInHierarchy)
        {
            _landing = StartRoutine(Land(Selected[position], from));
        }
    }

    public void RemoveDragonFromCurrentTeam(string uid)
    {
        if (uid.Length > 0 && GetDragonsUidForCurrentlySelectedTeam().IndexOf(uid) is var position and >= 0)
        {
            Fill(SelectedTeamIndex, position, null);
        }

        CountPower();
    }

    /// <summary>Gives every card back. The places get new ones when they are filled again.</summary>
    public void ResetPool()
    {
        _dragonCardPool?.ReleaseAll();
        _teams.ForEach(static team => team.ForEach(static slot => slot.Button = null));
    }

    protected override void OnCreated()
    {
        BindScrollSelector();
        foreach (var (index, dot) in _dots.Index())
        {
            dot.OnTap(() => TurnTo(index));
        }
    }

    protected override void OnEnabled()
    {
        if (_teams.Count > 0)
        {
            SetTeamPower(SelectedTeamIndex);
        }
    }

    /// <summary>It may have been filled while it was hidden.</summary>
    protected override void OnStart() => SnapToCurrentTeam();

    protected override void OnDestroyed() => ResetPool();

    private void OnEmptyPlacePressed()
    {
        if (IsEditable)
        {
            TellHowToFill();
        }
    }

    /// <summary>The card comes from where it was picked, over everything, and settles in its place.</summary>
    private IEnumerator Land(ButtonData slot, Vector3? from)
    {
        var card = slot.Button!;
        var place = card.Transform.Position;
        card.Transform.SetParent(Transform, keepWorldPlace: true);
        try
        {
            for (var t = from == null ? 1 : 0f; t < 1.5f && slot.Button == card; t += FrameTime.DeltaTime / FlightSeconds)
            {
                card.Transform.Position = Vector3.Lerp(from ?? place, place, Easing.Apply(Ease.Out, Math.Min(t, 1)));
                card.Transform.LocalScale = Vector3.One * (t < 1 ? float.Lerp(0.92f, LandingScale, t) : float.Lerp(LandingScale, 1, (t - 1) * 2));
                yield return null;
            }
        }
        finally
        {
            if (slot.Button == card && slot.Parent.IsAlive)
            {
                Place(slot);
            }
        }
    }

    private void TurnTo(int index)
    {
        if (index != SelectedTeamIndex)
        {
            _scrollRoot.SnapToIndex(index);
            ScrollEventBus.OnSelectedIndexChange.Invoke(index);
        }
    }

    private void AddNewCardSet()
    {
        var page = _teamContentTemplate.Instantiate(_contentRoot).Transform;
        _teams.Add([.. Enumerable.Range(0, PlayerTeamData.TeamSize).Select(position => new ButtonData(page, position))]);
        _allTeamDragonUids.Add([.. Enumerable.Repeat("", PlayerTeamData.TeamSize)]);
        _scrollRoot.SetCanScroll(_canTurn && _teams.Count > 1);
    }

    private void Fill(int team, int position, PlayerDragonData? dragon)
    {
        var slot = _teams[team][position];
        var card = slot.Button ?? TakeCard(slot);
        card.ResetCard();
        slot.DragonData = dragon == null ? null : new GameDragonData(dragon, dragon.Data);
        _allTeamDragonUids[team][position] = dragon?.Uid ?? "";
        card.GetOrCreateInspector().ReadyInspection(dragon, _onDragonInspect);
        _onDragonCardSet?.Invoke(slot);
    }

    private DragonCardUI TakeCard(ButtonData slot)
    {
        slot.Button = (_dragonCardPool ??= new LocalDragonCardPool()).Get();
        slot.Button.EventBus.ButtonClick.Connect(_onDragonCardPressed);
        slot.Button.EventBus.EmptyClick.Connect(OnEmptyPlacePressed);
        Place(slot);
        return slot.Button;
    }

    private void Place(ButtonData slot)
    {
        slot.Button!.PlaceUnder(slot.Parent);
        slot.Button.Transform.AnchoredPosition = new Vector2((slot.Index - (PlayerTeamData.TeamSize / 2)) * _cardPitch, 0);
    }

    private int PowerOf(int team) => DragonUtils.GetPowerRatingFromTeam(_teams.ElementAtOrDefault(team)?.Select(static slot => slot.DragonData?.PlayerDragon) ?? []);

    private void ShowPower(int power) => _teamPowerText?.Text = Numbers.Write(_shownPower = power);

    private void CountPower()
    {
        _countUp?.Stop();
        _countUp = GameObject.ActiveInHierarchy ? StartRoutine(CountUp(_shownPower, PowerOf(SelectedTeamIndex))) : null;
    }

    private IEnumerator CountUp(int from, int to)
    {
        for (var time = 0f; time < CountUpSeconds; time += FrameTime.DeltaTime)
        {
            ShowPower((int)float.Lerp(from, to, Easing.Apply(Ease.Out, time / CountUpSeconds)));
            yield return null;
        }

        ShowPower(to);
    }

    /// <summary>A place of a team.</summary>
    public sealed class ButtonData(RectTransform parent, int index)
    {
        public GameDragonData? DragonData { get; internal set; }

        public DragonCardUI? Button { get; internal set; }

        public RectTransform Parent => parent;

        public int Index => index;

        public bool IsEmptyCard => DragonData == null;
    }
}
