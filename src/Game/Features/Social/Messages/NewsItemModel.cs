namespace Kelvar;

/// <summary>A piece of news, and whether the player has read it.</summary>
public sealed class NewsItemModel(NewsEventV2 newsEvent)
{
    public NewsEventV2 NewsEvent { get; } = newsEvent;

    public MessageStatus Status { get; set; }
}
