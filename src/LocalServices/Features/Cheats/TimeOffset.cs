namespace Kelvar.LocalServices.Features;

/// <summary>
/// By how much the game's time is ahead of the clock. It is one for the whole world, because seasons and raids belong to no single
/// player and could not end for one alone.
/// </summary>
public sealed class TimeOffset
{
    public long Milliseconds { get; set; }
}

internal sealed class CheatSetTimeOffsetHandler : CommandHandler<CheatSetTimeOffsetRequest, CheatSetTimeOffsetResponse>
{
    private const long Farthest = 3650 * TimeSpan.MillisecondsPerDay;

    protected override CheatSetTimeOffsetResponse Handle(CheatSetTimeOffsetRequest request, Session session)
    {
        CheatGate.Require(request.TimeOffset is >= -Farthest and <= Farthest, "The time can be moved by ten years at most.");
        session.World.MoveTime(request.TimeOffset);
        return new CheatSetTimeOffsetResponse { TimeOffset = request.TimeOffset };
    }
}

/// <summary>The game adds the offset to the clock's time by itself.</summary>
internal sealed class TimeOffsetUpkeep : IPlayerUpkeep
{
    public void Apply(Player player) => player.Game.TimeOffset = new TimeOffsetData { Map = { Offset = player.World.TimeOffset } };
}
