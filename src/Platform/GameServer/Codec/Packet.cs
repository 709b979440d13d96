namespace OmbrelNet.Framework;

/// <summary>The outermost object of every message: which part of the server it is for, and what it carries.</summary>
public sealed class Packet
{
    private const short ExtensionCall = 13;
    private const byte ExtensionController = 1;

    public Packet()
    {
    }

    public Packet(object? payload)
    {
        ActionId = ExtensionCall;
        ControllerId = ExtensionController;
        Payload = payload;
    }

    [SfcParameter("a")]
    public short ActionId { get; set; }

    [SfcParameter("c")]
    public byte ControllerId { get; set; }

    [SfcParameter("p")]
    public object? Payload { get; set; }
}

/// <summary>A named record on its way: a request, its reply or a pushed event.</summary>
public sealed class Command
{
    private const long OnlyRoom = 1;

    public Command()
    {
    }

    public Command(object payload)
    {
        Room = OnlyRoom;
        Payload = payload;
    }

    [SfcParameter("r")]
    public long Room { get; set; }

    [SfcParameter("c")]
    public string? Name { get; set; }

    [SfcParameter("p")]
    public object? Payload { get; set; }
}
