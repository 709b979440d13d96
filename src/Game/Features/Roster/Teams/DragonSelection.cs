using System.Collections;
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// A long list of dragon cards to pick from. Its host adds the entries and draws each card; only the entries in sight have one. To refresh it,
/// add the new entries between <see cref="StartReplacingContent"/> and <see cref="StopReplacingContent"/>: the cards then stay where they are.
/// </summary>
public sealed partial class DragonSelection : Component
{
    private const int NotReplacing = -1;

    /// <summary>How long a dragon takes to its new place.</summary>
    private const float MoveSeconds = 0.35f;

    private const float GlideSeconds = 0.3f;

    private readonly List<ButtonData> _datas = [];

    /// <summary>The placeholders that are in sight, by the index of their entry.</summary>
    private readonly Dictionary<int, RectTransform> _slots = [];

    /// <summary>Where dragons stood that are on their way, by uid.</summary>
    private readonly Dictionary<string, Vector3> _formerPlaces = [];

    [Authored] private RectTransform _contentParent;

    /// <summary>Somewhat larger than what is seen, as the marks of a card stand out over its edges.</summary>
    [Authored] private RectTransform _clipRect;
    [Authored] private ScrollView _scroll;

    /// <summary>Holds the cards, which follow their placeholders, so that nothing is laid out while the list scrolls.</summary>
    [Authored] private RectTransform _ignoreLayoutRoot;
    [Authored] private float _cardScale = 1;

    /// <summary>How many cards stand in a row, if the rows come in one after the other.</summary>
    [Authored] private int _arrivingTogether;
    [Authored] private DragonCardUI.DisplayMode _cardDisplayMode = DragonCardUI.DisplayMode.Standard;

    private VirtualCanvas? _virtualCanvas;
    private LocalDragonCardPool? _cardPool;
    private Action<string, DragonCardUI>? _onDragonSelected;
    private Action<IInspectable>? _onDragonInspected;
    private int _currentReplaceIndex = NotReplacing;
    private double _arrivalTime;
    private double _moveTime;
    private Routine? _glide;

    /// <summary>The entries that are laid out.</summary>
    public int Count => _virtualCanvas?.Count ?? 0;

    public IReadOnlyList<ButtonData> ButtonDatas => _datas;

    public ScrollView Scroll => _scroll;

    /// <param name="onSelectAction">Gets the unique id of the player's dragon, or else the id of the kind.</param>
    public void SetOnClickActions(Action<string, DragonCardUI>? onSelectAction, Action<IInspectable>? onInspectAction) =>
        (_onDragonSelected, _onDragonInspected) = (onSelectAction, onInspectAction);

    public ButtonData AddDragon(PlayerDragonData dragon, bool updateCount) => Add(new() { Dragon = dragon.Data, PlayerDragon = dragon }, updateCount);

    public ButtonData AddDragon(DragonData kind, bool updateCount) => Add(new() { Dragon = kind }, updateCount);

    public List<ButtonData> AddDragons(IEnumerable<PlayerDragonData> dragons, bool updateCount) =>
        Counted(dragons.Select(dragon => AddDragon(dragon, updateCount: false)).ToList(), updateCount);

    public List<ButtonData> AddDragons(IEnumerable<DragonData> kinds, bool updateCount) =>
        Counted(kinds.Select(kind => AddDragon(kind, updateCount: false)).ToList(), updateCount);

    public ButtonData AddEmptyCard(bool updateCount) => Add(new() { IsEmptyCard = true }, updateCount);

    public ButtonData AddTrustCard(DragonData kind, int trustPoints, bool updateCount) => Add(new() { Dragon = kind, TrustPoints = trustPoints }, updateCount);

    public void StartReplacingContent() => _currentReplaceIndex = 0;

    /// <summary>Drops the entries that were not replaced, and has the cards in sight drawn anew.</summary>
    public void StopReplacingContent()
    {
        var kept = _currentReplaceIndex;
        _currentReplaceIndex = NotReplacing;
        while (_datas.Count > kept)
        {
            Release(_datas[^1]);
            _datas.RemoveAt(_datas.Count - 1);
        }

        BindAllInSight();
        UpdateCount();
    }

    public void UpdateCount()
    {
        if (_currentReplaceIndex != NotReplacing || Count == _datas.Count)
        {
            return;
        }

        if (_virtualCanvas == null)
        {
            _virtualCanvas = new VirtualCanvas(_contentParent, _clipRect) { Enabled = IsActiveAndEnabled };
            _virtualCanvas.OnIndexVisibilityChanged += OnIndexVisibilityChanged;
            _virtualCanvas.OnIndexRemoved += (index, _) => Leave(index);
        }

        _arrivalTime = Count == 0 ? FrameTime.GameTime : _arrivalTime;
        _virtualCanvas.SetCount(_datas.Count);
        _ignoreLayoutRoot.SetAsLastSibling();
        _contentParent.RebuildLayout();
    }

    /// <summary>Gives every card back.</summary>
    public void Clear()
    {
        _datas.ForEach(Release);
        _datas.Clear();
        _currentReplaceIndex = NotReplacing;
        _virtualCanvas?.Clear();
        _cardPool?.ReleaseAll();
    }

    /// <summary>Whoever stays when the entries are replaced next slides to his new place, so that the eye can follow.</summary>
    public void LetStayingMove()
    {
        _formerPlaces.Clear();
        _moveTime = FrameTime.GameTime;
        foreach (var entry in _datas)
        {
            if (entry is { Button: { } card, PlayerDragon: { } dragon })
            {
                _formerPlaces[dragon.Uid] = card.Transform.Position;
            }
        }
    }

    public void ResetScroll() => (_scroll.HorizontalNormalizedPosition, _scroll.VerticalNormalizedPosition) = (0, 1);

    /// <summary>Another order begins at the top, where its rows come in one after the other.</summary>
    public void ShowNewOrder()
    {
        ResetScroll();
        _arrivalTime = FrameTime.GameTime;
        foreach (var index in _slots.Keys.Where(index => index < _datas.Count))
        {
            Arrive(index);
        }
    }

    /// <summary>Goes down to a dragon, who then asks to be tapped.</summary>
    public void Beckon(PlayerDragonData dragon)
    {
        _glide?.Stop();
        _glide = StartRoutine(GlideTo(dragon));
    }

    /// <summary>Shows a list as the player has left it: he knows it, so its rows are there at once.</summary>
    /// <param name="height">The normalised position of its scroll view.</param>
    public void ReturnTo(float height)
    {
        _arrivalTime = double.NegativeInfinity;
        _scroll.VerticalNormalizedPosition = height;
    }

    protected override void OnEnabled()
    {
        ResetScroll();
        _virtualCanvas?.Enabled = true;
    }

    protected override void OnDisabled() => _virtualCanvas?.Enabled = false;

    protected override void OnLaidOut()
    {
        foreach (var (index, slot) in _slots)
        {
            if (index < _datas.Count)
            {
                Follow(_datas[index].Button, slot);
            }
        }

        if (_formerPlaces.Count > 0)
        {
            MoveStaying();
        }
    }

    protected override void OnDestroyed()
    {
        _virtualCanvas?.Dispose();
        _cardPool?.ReleaseAll();
    }

    /// <summary>The player's own hand on the list ends it.</summary>
    private IEnumerator GlideTo(PlayerDragonData dragon)
    {
        var index = _datas.FindIndex(entry => entry.PlayerDragon?.Uid == dragon.Uid);
        if (index < 0 || _virtualCanvas == null)
        {
            yield break;
        }

        var (first, last) = (_virtualCanvas.GetPlace(0).Y, _virtualCanvas.GetPlace(Count - 1).Y);
        var (from, to) = (_scroll.VerticalNormalizedPosition, first > last ? (_virtualCanvas.GetPlace(index).Y - last) / (first - last) : 1);
        for (var time = 0f; time < GlideSeconds && !_scroll.IsInHand;)
        {
            time += FrameTime.DeltaTime;
            _scroll.VerticalNormalizedPosition = float.Lerp(from, to, Easing.Apply(Ease.Out, Math.Min(time / GlideSeconds, 1)));
            yield return null;
        }

        _datas.Find(entry => entry.PlayerDragon?.Uid == dragon.Uid)?.Button?.Beckon();
    }

    private void MoveStaying()
    {
        var left = 1 - (float)((FrameTime.GameTime - _moveTime) / MoveSeconds);
        if (left <= 0)
        {
            _formerPlaces.Clear();
            return;
        }

        // The first has the longest way, over all others.
        for (var i = _datas.Count - 1; i >= 0; i--)
        {
            if (_datas[i] is { Button: { } card, PlayerDragon: { } dragon } && _formerPlaces.TryGetValue(dragon.Uid, out var former))
            {
                card.Transform.SetAsLastSibling();
                card.Transform.Position = Vector3.Lerp(card.Transform.Position, former, left * left);
            }
        }
    }

    /// <summary>Cards and placeholders scroll together, so the place changes only with the layout.</summary>
    private void Follow(DragonCardUI? card, RectTransform slot) => card?.Transform.LocalPosition = slot.LocalPosition - _ignoreLayoutRoot.LocalPosition;

    private ButtonData Add(ButtonData entry, bool updateCount)
    {
        DragonCardUI.PreparePortrait(entry.Dragon);
        if (_currentReplaceIndex != NotReplacing && _currentReplaceIndex++ is var index && index < _datas.Count)
        {
            (entry.Button, _datas[index].Button) = (_datas[index].Button, null);
            _datas[index] = entry;
        }
        else
        {
            _datas.Add(entry);
        }

        return Counted(entry, updateCount);
    }

    private T Counted<T>(T added, bool updateCount)
    {
        if (updateCount)
        {
            UpdateCount();
        }

        return added;
    }

    private void OnIndexVisibilityChanged(int index, VirtualCanvas.VirtualElement element)
    {
        if (!element.CurrentlyVisible)
        {
            Leave(index);
        }
        else if (index < _datas.Count)
        {
            _slots[index] = element.Transform;
            Bind(_datas[index], element.Transform);
            Arrive(index);
        }
    }

    private void Arrive(int index)
    {
        if (_arrivingTogether > 0 && _datas[index].Button is { } card)
        {
            RowArrival.Play(card, card.Transform, index / _arrivingTogether, FrameTime.GameTime - _arrivalTime);
        }
    }

    private void Leave(int index)
    {
        if (_slots.Remove(index) && index < _datas.Count)
        {
            Release(_datas[index]);
        }
    }

    /// <summary>Where another dragon stands now, the next tap still means the one before, until the player can have seen who has come.</summary>
    private void BindAllInSight()
    {
        foreach (var (index, slot) in _slots.Where(shown => shown.Key < _datas.Count).ToList())
        {
            var former = _datas[index].Button?.DragonUid;
            Bind(_datas[index], slot);
            if (former is { Length: > 0 } && _datas[index].Button is { } card && card.DragonUid != former)
            {
                Widget.RenewAll(card.GameObject, MoveSeconds, isUnasked: true);
            }
        }
    }

    private void Bind(ButtonData entry, RectTransform slot)
    {
        _cardPool ??= new LocalDragonCardPool(Adopt);
        var card = entry.Button ??= _cardPool.Get();
        card.ResetCard();
        card.EventBus.ClearEvents();
        Follow(card, slot);
        entry.OnButtonSet?.Invoke(entry);
        if (!entry.IsEmptyCard)
        {
            card.EventBus.ButtonClick.Connect(_onDragonSelected);
            card.GetOrCreateInspector().ReadyInspection(entry.PlayerDragon ?? (IInspectable?)entry.Dragon, _onDragonInspected);
        }
    }

    private void Adopt(DragonCardUI card)
    {
        card.CardDisplayMode = _cardDisplayMode;
        card.PlaceUnder(_ignoreLayoutRoot);
        card.Transform.LocalScale = new Vector3(_cardScale, _cardScale, 1);
    }

    private void Release(ButtonData entry)
    {
        if (entry.Button is { } card)
        {
            entry.Button = null;
            _cardPool!.Pool(card);
        }
    }

    /// <summary>An entry: one of the player's dragons, a kind, the trust of a kind, or an empty place.</summary>
    public sealed class ButtonData
    {
        public DragonData? Dragon { get; init; }

        public PlayerDragonData? PlayerDragon { get; init; }

        /// <summary>Its card, while it is in sight.</summary>
        public DragonCardUI? Button { get; internal set; }

        /// <summary>Draws it on its card, which is empty by then.</summary>
        public Action<ButtonData>? OnButtonSet { get; set; }

        public bool IsEmptyCard { get; init; }

        public int TrustPoints { get; init; }
    }
}
