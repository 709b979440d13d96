namespace Kelvar;

/// <summary>The halves of an answer that is a reply and an event. The two come in any order.</summary>
[Flags]
internal enum ServerResponseSteps
{
    Response = 1,
    ServerEvent = 2,
    Both = Response | ServerEvent,
}
