using Kelvar.Engine;
using OmbrelNet.Chat;

namespace Social.Chat;

/// <summary>A cell of the chat's list, which shows one of its entries after another.</summary>
public abstract class ScrollableItemPanelBase : Component
{
    public abstract ChatListPanel.DisplayedMessageType Type { get; }

    /// <summary>What an entry needs. The cell may be asked while it is idle.</summary>
    public virtual float HeightFor(ChatMessage message) => Transform.Size.Y;

    public virtual void Init(ChatMessage data, bool playAnimation)
    {
    }

    /// <summary>The cell has left the view: stop listening to its entry here.</summary>
    public virtual void ResetPanel()
    {
    }

    /// <param name="offsetY">From the bottom of the list.</param>
    public void SetTransform(float offsetY, float height)
    {
        Transform.Size = Transform.Size with { Y = height };
        Transform.AnchoredPosition = Transform.AnchoredPosition with { Y = offsetY };
    }
}
