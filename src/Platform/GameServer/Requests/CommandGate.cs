using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>What keeps one command from being sent.</summary>
internal sealed class CommandGate
{
    private long _awaited = SfcRequest.SequenceIdUnset;

    /// <summary>Before this the command may not go.</summary>
    public MonotonicTime NextCallTime { get; set; }

    public bool AwaitsReply { get; private set; }

    public void Expect(SfcRequest request, bool expecting)
    {
        AwaitsReply = expecting;
        _awaited = request.SequenceId;
    }

    public void Open() => AwaitsReply = false;

    public bool TryGiveUp(SfcRequest request)
    {
        if (_awaited != request.SequenceId)
        {
            return false;
        }

        Open();
        return true;
    }
}
