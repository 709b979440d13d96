using System.Numerics;
using Kelvar.Engine;
using OmbrelNet.Chat;
using Zodireru.Toolbox;

namespace Social.Chat;

/// <summary>
/// The messages of a channel, the newest at the bottom. Only those in sight have a cell. Everything is measured from the bottom, so
/// that older pages arrive without moving what the player is reading.
/// </summary>
public sealed partial class ChatListPanel : Component
{
    /// <summary>So near the bottom the player still counts as being there.</summary>
    private const float NearBottom = 120;

    [Authored] private ScrollView _scrollRect;
    [Authored] private float _heightSeparation = 20;
    [Authored] private ChatMessagePanelBase _playerTemplate;
    [Authored] private ChatMessagePanelBase _memberTemplate;
    [Authored] private ChatMessagePanelBase _systemTemplate;

    /// <summary>Stands above the oldest message while there are older ones.</summary>
    [Authored] private RectTransform _loadMore;
    [Authored] private GameObject _loadMoreButton;
    [Authored] private GameObject _loadingSpinner;

    private readonly List<Row> _rows = [];
    private readonly Dictionary<ChatMessagePanelBase, GenericPool<ChatMessagePanelBase>> _pools = [];
    private Action<RectTransform, ChatMessage>? _tooltipCallback;
    private Action? _onShowMore;

    private float Room => Math.Max(_scrollRect.Content.Size.Y - _scrollRect.Viewport.Size.Y, 0);

    /// <summary>How far the view has risen from the bottom.</summary>
    private float Risen
    {
        get => Room > 0 ? _scrollRect.VerticalNormalizedPosition * Room : 0;
        set => _scrollRect.VerticalNormalizedPosition = Room > 0 ? Math.Clamp(value / Room, 0, 1) : 0;
    }

    public void SetCallbacks(Action<RectTransform, ChatMessage> tooltipCallback, Action showMoreCallback) =>
        (_tooltipCallback, _onShowMore) = (tooltipCallback, showMoreCallback);

    /// <param name="messages">The oldest first.</param>
    public void Initialize(IEnumerable<ChatMessage> messages, bool hasOlder)
    {
        _rows.ForEach(Release);
        _rows.Clear();
        _rows.AddRange(messages.Select(Measure));
        _loadMore.GameObject.Active = hasOlder;
        Stack(Risen);
    }

    /// <summary>The view stays at the bottom, or on the older messages that the player is reading.</summary>
    public void AddMessage(ChatMessage message)
    {
        var row = Measure(message);
        row.IsNew = IsFirstElementVisible();
        _rows.Add(row);
        Stack(row.IsNew ? 0 : Risen + row.Height + _heightSeparation);
    }

    public bool IsFirstElementVisible() => Risen < NearBottom;

    public void ScrollDown()
    {
        _scrollRect.StopMovement();
        Risen = 0;
    }

    public void ShowLoadingMessages(bool visible) => (_loadingSpinner.Active, _loadMoreButton.Active) = (visible, !visible);

    public void LoadMoreMessage() => _onShowMore?.Invoke();

    protected override void OnLateFrame()
    {
        var (bottom, top) = (Risen, Risen + _scrollRect.Viewport.Size.Y);
        foreach (var row in _rows)
        {
            if (row.Offset > top || row.Offset + row.Height < bottom)
            {
                Release(row);
            }
            else if (row.Cell == null)
            {
                Fill(row);
            }
        }
    }

    protected override void OnDestroyed() => _rows.ForEach(row => row.Cell?.ResetPanel());

    private static void Release(Row row)
    {
        if (row.Cell is { } cell)
        {
            cell.ResetPanel();
            cell.GameObject.Active = false;
            row.Pool.Pool(cell);
            row.Cell = null;
        }
    }

    private static void Place(RectTransform place, float offset) => place.AnchoredPosition = place.AnchoredPosition with { Y = offset };

    private Row Measure(ChatMessage message)
    {
        var template = ChatUtility.GetMessageType(message) switch
        {
            MessageType.Player => _playerTemplate,
            MessageType.GuildMember => _memberTemplate,
            _ => _systemTemplate,
        };
        if (!_pools.TryGetValue(template, out var pool))
        {
            pool = _pools[template] = new GenericPool<ChatMessagePanelBase>(() => template.Instantiate(_scrollRect.Content, active: false), 0);
        }

        var cell = pool.Get();
        var row = new Row(message, pool, cell.HeightFor(message));
        pool.Pool(cell);
        return row;
    }

    private void Stack(float risen)
    {
        var offset = _heightSeparation;
        for (var i = _rows.Count - 1; i >= 0; i--)
        {
            _rows[i].Offset = offset;
            offset += _rows[i].Height + _heightSeparation;
            if (_rows[i].Cell is { } cell)
            {
                Place(cell.Transform, _rows[i].Offset);
            }
        }

        Place(_loadMore, offset);
        offset += _loadMore.GameObject.Active ? _loadMore.Size.Y + _heightSeparation : 0;
        _scrollRect.Content.Size = new Vector2(_scrollRect.Content.Size.X, Math.Max(offset, _scrollRect.Viewport.Size.Y));
        Risen = risen;
    }

    private void Fill(Row row)
    {
        var cell = row.Cell = row.Pool.Get();
        cell.GameObject.Active = true;
        cell.Transform.Size = cell.Transform.Size with { Y = row.Height };
        Place(cell.Transform, row.Offset);
        cell.Init(row.Message, playAnimation: row.IsNew);
        cell.OnTooltipPressed = _tooltipCallback;
        row.IsNew = false;
    }

    private sealed record Row(ChatMessage Message, GenericPool<ChatMessagePanelBase> Pool, float Height)
    {
        public float Offset { get; set; }

        public bool IsNew { get; set; }

        public ChatMessagePanelBase? Cell { get; set; }
    }
}
