using OmbrelNet.Chat;

namespace Social.Chat;

/// <summary>
/// The entries of the chat's list, where each of them stands, and which have a cell. Everything is measured from the bottom, so that
/// older pages arrive without moving what the player is reading.
/// </summary>
public sealed class ChatListPanelModel
{
    /// <summary>Where each entry begins, and at the end where the last one ends.</summary>
    private readonly List<float> _offsets = [0];

    /// <summary>The newest first.</summary>
    public List<ChatMessage> ChatMessages { get; private set; } = [];

    /// <summary>Whether an older page is on its way.</summary>
    public bool LoadingMessages { get; set; }

    /// <summary>The lowest first. They show the entries between the two indexes.</summary>
    public LinkedList<ScrollableItemPanelBase> DisplayedChatItemPanels { get; } = [];

    public int VisibleChatIndexBottom { get; private set; }

    /// <summary>Below the other while there is no cell.</summary>
    public int VisibleChatIndexTop => VisibleChatIndexBottom + DisplayedChatItemPanels.Count - 1;

    public float Height => _offsets[^1];

    public bool IsFirstElementVisible() => VisibleChatIndexBottom == 0;

    /// <summary>The same from that height up: the view may have moved since the cells were chosen.</summary>
    public bool ReachesFirstElement(float bottom) => IsFirstElementVisible() && (_offsets.Count == 1 || !EndsBelow(0, bottom));

    public bool IsLastElementVisible() => VisibleChatIndexTop + 1 == ChatMessages.Count;

    public float GetOffsetY(int index) => _offsets[index];

    /// <param name="getHeight">With the gap to the next entry.</param>
    public void SetMessages(List<ChatMessage> messages, Func<ChatMessage, float> getHeight)
    {
        ChatMessages = messages;
        _offsets.RemoveRange(1, _offsets.Count - 1);
        messages.ForEach(message => _offsets.Add(Height + getHeight(message)));
    }

    /// <summary>An entry has come in below all others: those with a cell keep it.</summary>
    public void ShiftChatIndex() => VisibleChatIndexBottom++;

    /// <summary>Lets the next cell be that of the lowest entry above a height.</summary>
    public void ResetChatIndex(float bottom)
    {
        for (VisibleChatIndexBottom = 0; VisibleChatIndexBottom + 1 < ChatMessages.Count && EndsBelow(VisibleChatIndexBottom, bottom);)
        {
            VisibleChatIndexBottom++;
        }
    }

    public bool CanAddTopMessage(float top) => !IsLastElementVisible() && _offsets[VisibleChatIndexTop + 1] <= top;

    public bool CanAddBottomMessage(float bottom) => !IsFirstElementVisible() && !EndsBelow(VisibleChatIndexBottom - 1, bottom);

    public bool CanRemoveTopMessage(float top) => DisplayedChatItemPanels.Count > 0 && _offsets[VisibleChatIndexTop] > top;

    public bool CanRemoveBottomMessage(float bottom) => DisplayedChatItemPanels.Count > 0 && EndsBelow(VisibleChatIndexBottom, bottom);

    /// <summary>Whether the cell for older messages is in sight.</summary>
    public bool CanHideLoading() => DisplayedChatItemPanels.Last?.Value is ChatLoadMessagesPanel;

    public void AddChatItemPanel(ScrollableItemPanelBase cell, bool addTop)
    {
        if (addTop)
        {
            DisplayedChatItemPanels.AddLast(cell);
        }
        else
        {
            DisplayedChatItemPanels.AddFirst(cell);
            VisibleChatIndexBottom--;
        }
    }

    public ScrollableItemPanelBase RemoveChatItemPanel(bool removeTop)
    {
        var cell = (removeTop ? DisplayedChatItemPanels.Last : DisplayedChatItemPanels.First)!;
        DisplayedChatItemPanels.Remove(cell);
        VisibleChatIndexBottom += removeTop ? 0 : 1;
        return cell.Value;
    }

    private bool EndsBelow(int index, float height) => _offsets[index + 1] < height;
}
