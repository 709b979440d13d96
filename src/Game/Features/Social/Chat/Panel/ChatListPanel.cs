/*
 * Draws a long message list with few cells, by keeping cells only for entries that touch the
 * viewport. Stack recomputes where entries stand, the content's height and the scroll position;
 * UpdateCells then removes and adds cells to fit, and also runs in each late frame to follow
 * scrolling. ChatListPanelModel holds the offsets and the range of entries that have a cell, so
 * list and indexes must change together. Heights are measured from the bottom and include the gap
 * below an entry.
 */
using System.Numerics;
using Kelvar.Engine;
using OmbrelNet.Chat;
using Zodireru.Toolbox;

namespace Social.Chat;

/// <summary>The messages of a channel, the newest at the bottom. Only those in sight have a cell, and those that leave hand theirs on.</summary>
public sealed partial class ChatListPanel : Component
{
    private readonly ChatListPanelModel _model = new();
    /// <summary>
    /// Measured heights, gap included, kept until Reset so that restacking needn't measure the same
    /// message again.
    /// </summary>
    private readonly Dictionary<ChatMessage, float> _heights = [];

    [Authored] private ScrollView _scrollRect;
    [Authored] private float _heightSeparation = 20;
    [Authored] private ChatPlayerMessagePanel _playerTemplate;
    [Authored] private ChatGuildMemberMessagePanel _memberTemplate;
    [Authored] private ChatSystemMessagePanel _systemTemplate;
    [Authored] private ChatLoadMessagesPanel _loadMoreTemplate;
    [Authored] private ChatLoadMessagesPanel _loadingTemplate;

    private Action<ChatMessage, int>? _tooltipCallback;
    private Action? _onShowMore;
    private ChatMessage? _tooltipSelected;
    /// <summary>
    /// The panel's own height before anything covered it; null until LeaveRoomBelow first runs.
    /// </summary>
    private float? _fullHeight;

    public enum DisplayedMessageType
    {
        Player = 0,
        GuildMember = 1,
        System = 2,
        LoadMoreMessages = 3,
        LoadingMessages = 4,
    }

    /// <summary>What can be done about a message.</summary>
    [Authored]
    public SocialTooltip Tooltip { get; set; } = null!;

    /// <summary>Made when first needed: the chat may be filled before anybody has seen it.</summary>
    private Dictionary<DisplayedMessageType, GenericPool<ScrollableItemPanelBase>> ChatMessagePool => field ??=
        new[] { (ScrollableItemPanelBase)_playerTemplate, _memberTemplate, _systemTemplate, _loadMoreTemplate, _loadingTemplate }.ToDictionary(
            static template => template.Type, template => new GenericPool<ScrollableItemPanelBase>(() => CreateChatItemPanel(template), 0));

    /// <summary>
    /// The distance the content can scroll; 0 when it fits the viewport, which the users of this
    /// value test before dividing.
    /// </summary>
    private float Room => Math.Max(_scrollRect.Content.Size.Y - _scrollRect.Viewport.Size.Y, 0);

    /// <summary>How far the view has risen from the bottom.</summary>
    private float Risen
    {
        // With a Room of 600 and a normalized position of 0.25, the view has risen 150.
        get => Room > 0 ? _scrollRect.VerticalNormalizedPosition * Room : 0;
        set => _scrollRect.VerticalNormalizedPosition = Room > 0 ? Math.Clamp(value / Room, 0, 1) : 0;
    }

    public void SetCallbacks(Action<ChatMessage, int> tooltipCallback, Action showMoreCallback) =>
        (_tooltipCallback, _onShowMore) = (tooltipCallback, showMoreCallback);

    /// <param name="messages">The newest first. Whoever owns the list tells of its changes.</param>
    public void Initialize(List<ChatMessage> messages)
    {
        // Cells go first, while the indexes still belong to the old list. The view keeps its
        // height above the bottom, so older entries added at the end don't move it.
        RemoveAllMessages();
        Stack(messages, Risen);
        UpdateCells();
    }

    public void Reset()
    {
        RemoveAllMessages();
        _heights.Clear();
        Stack([], 0);
        Tooltip.SetActive(false);
    }

    /// <summary>The newest has come to the front of the list. The view stays at the bottom, or on the older messages that the player is reading.</summary>
    public void AddMessage(ChatMessage message)
    {
        // Has to be asked before the shift: it tests for a bottom index of 0, which the shift
        // turns into 1.
        var isFollowed = _model.ReachesFirstElement(Risen);
        _model.ShiftChatIndex();
        // A reader risen by 300 goes to 380 when an entry of 80 comes in below, so the same
        // messages stay in view. The message must already be in the list, whose offsets are
        // rebuilt here.
        Stack(_model.ChatMessages, isFollowed ? 0 : Risen + GetHeight(message));
        if (isFollowed)
        {
            // After the shift the free place below the cells is index 0, so this gives the new
            // message its cell, with animation; UpdateCells would add it without.
            AddChatItemPanel(addTop: false, playAnimation: true);
        }

        UpdateCells();
    }

    /// <summary>The newest message stands above what covers the list's bottom.</summary>
    public void LeaveRoomBelow(float height)
    {
        // Subtracting from the first height keeps calls from adding up: with 900, covering 200 and
        // then 50 gives 700 and then 850.
        _fullHeight ??= Transform.Size.Y;
        Transform.Size = Transform.Size with { Y = _fullHeight.Value - height };
        Stack(_model.ChatMessages, Risen);
        UpdateCells();
    }

    public bool IsFirstElementVisible() => _model.IsFirstElementVisible();

    /// <summary>Shows the newest again.</summary>
    public void RefreshList()
    {
        Risen = 0;
        UpdateCells();
    }

    public void ShowLoadingMessages(bool visible)
    {
        // The cell's template was chosen when it was added. Once it is removed, the next
        // UpdateCells picks one by the new flag.
        HideLoading();
        _model.LoadingMessages = visible;
    }

    protected override void OnLateFrame() => UpdateCells();

    protected override void OnDestroyed()
    {
        foreach (var cell in _model.DisplayedChatItemPanels)
        {
            cell.ResetPanel();
        }
    }

    private ScrollableItemPanelBase CreateChatItemPanel(ScrollableItemPanelBase template)
    {
        // Handlers are attached once, at creation; cells taken from the pool again keep them and
        // mustn't be subscribed anew.
        var cell = template.Instantiate(_scrollRect.Content, active: false);
        (cell as ChatGuildMemberMessagePanel)?.OnTooltipPressed += OnTooltipPressed;
        (cell as ChatLoadMessagesPanel)?.OnPressedEvent += LoadMoreMessage;
        return cell;
    }

    private void UpdateCells()
    {
        var (bottom, top) = (Risen, Risen + _scrollRect.Viewport.Size.Y);
        // Removal comes before adding, so that cells that left the view are in the pool when new
        // ones are needed.
        while (_model.CanRemoveTopMessage(top))
        {
            RemoveChatItemPanel(removeTop: true);
        }

        while (_model.CanRemoveBottomMessage(bottom))
        {
            RemoveChatItemPanel(removeTop: false);
        }

        // After a jump past all cells there is no neighbour to continue from, so the range
        // restarts at the entry at the view's bottom.
        if (_model.DisplayedChatItemPanels.Count == 0)
        {
            _model.ResetChatIndex(bottom);
        }

        while (_model.CanAddTopMessage(top))
        {
            AddChatItemPanel(addTop: true, playAnimation: false);
        }

        while (_model.CanAddBottomMessage(bottom))
        {
            AddChatItemPanel(addTop: false, playAnimation: false);
        }
    }

    private void AddChatItemPanel(bool addTop, bool playAnimation)
    {
        // With a bottom index of 3 and four cells the top is 6, so the next entry is 7 above or 2
        // below. It is read before the model adds the cell, which moves these indexes.
        var index = addTop ? _model.VisibleChatIndexTop + 1 : _model.VisibleChatIndexBottom - 1;
        var message = _model.ChatMessages[index];
        var cell = ChatMessagePool[GetDisplayedMessageType(message)].Get();
        _model.AddChatItemPanel(cell, addTop);
        cell.GameObject.Active = true;
        Place(cell, index);
        cell.Init(message, playAnimation);
    }

    private void RemoveChatItemPanel(bool removeTop)
    {
        var cell = _model.RemoveChatItemPanel(removeTop);
        cell.ResetPanel();
        cell.GameObject.Active = false;
        // The pool is chosen by the cell's own type, not by its message: an entry for older
        // messages may meanwhile call for the other template.
        ChatMessagePool[cell.Type].Pool(cell);
    }

    private void RemoveAllMessages()
    {
        while (_model.DisplayedChatItemPanels.Count > 0)
        {
            // Removing from the top leaves the bottom index unchanged.
            RemoveChatItemPanel(removeTop: true);
        }
    }

    /// <summary>The cell for older messages goes, and comes back as what it is by then.</summary>
    private void HideLoading()
    {
        if (_model.CanHideLoading())
        {
            RemoveChatItemPanel(removeTop: true);
        }
    }

    private DisplayedMessageType GetDisplayedMessageType(ChatMessage message) => ChatUtility.GetMessageType(message) switch
    {
        MessageType.Player => DisplayedMessageType.Player,
        MessageType.GuildMember => DisplayedMessageType.GuildMember,
        MessageType.LoadMore => _model.LoadingMessages ? DisplayedMessageType.LoadingMessages : DisplayedMessageType.LoadMoreMessages,
        _ => DisplayedMessageType.System,
    };

    /// <summary>With the gap below it.</summary>
    private float GetHeight(ChatMessage message)
    {
        // Borrows a cell of the matching template just to measure, and returns it at once without
        // activating it.
        if (!_heights.TryGetValue(message, out var height))
        {
            var pool = ChatMessagePool[GetDisplayedMessageType(message)];
            var cell = pool.Get();
            height = _heights[message] = cell.HeightFor(message) + _heightSeparation;
            pool.Pool(cell);
        }

        return height;
    }

    /// <summary>A list that glides goes on.</summary>
    private void Stack(List<ChatMessage> messages, float risen)
    {
        var speed = _scrollRect.Velocity;
        _model.SetMessages(messages, GetHeight);
        // Cells that stay displayed are moved to their entries' new offsets. They are matched by
        // index alone, so an entry added at the front needs ShiftChatIndex beforehand.
        var index = _model.VisibleChatIndexBottom;
        foreach (var cell in _model.DisplayedChatItemPanels)
        {
            Place(cell, index++);
        }

        // Two messages 60 and 100 high with a gap of 20 have offsets 0, 80 and 200. One more gap
        // makes the content 220 high, or as high as the viewport if that is more.
        var height = Math.Max(_model.Height + _heightSeparation, _scrollRect.Viewport.Size.Y);
        _scrollRect.Content.Size = _scrollRect.Content.Size with { Y = height };
        // Must follow the new content size, because the setter divides by Room.
        Risen = risen;
        _scrollRect.Velocity = speed;
    }

    /// <summary>
    /// The gap lies below the message: in an entry that starts at 80 and is 120 high with a gap of
    /// 20, the cell stands at 100 and is 100 high.
    /// </summary>
    private void Place(ScrollableItemPanelBase cell, int index) =>
        cell.SetTransform(_model.GetOffsetY(index) + _heightSeparation, GetHeight(_model.ChatMessages[index]) - _heightSeparation);

    private void OnTooltipPressed(ChatGuildMemberMessagePanel cell)
    {
        // The message is remembered rather than the cell, which may show another by the time an
        // option is chosen.
        _tooltipSelected = cell.ChatMessage;
        Tooltip.SnapTo(cell.Transform, addHalfHeight: true);
        Tooltip.SetActiveButtons(cell.GetTooltipOptions());
        Tooltip.SetCallback(OnTooltipSelected);
    }

    private void OnTooltipSelected(int option) => _tooltipCallback?.Invoke(_tooltipSelected!, option);

    private void LoadMoreMessage() => _onShowMore?.Invoke();
}
