/*
 * Packs the end of an arena battle into the Data of the base class and sends the loop's uuid
 * beside it. The answer may bring resources, the earlier highscore and both halves of the arena
 * data, all of them optional.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Tells how an arena battle ended.</summary>
[SfcRequest("n.loop.end_arena_battle")]
public sealed class EndArenaBattleLoopRequest : ThriftBackendRequest<EndArenaBattleLoopResponse>, IRepeatable
{
    public EndArenaBattleLoopRequest()
    {
    }

    /// <summary>
    /// The base turns the record into strings at once, so later changes to it are not sent.
    /// LoopUuid is not taken from it and has to be set separately.
    /// </summary>
    public EndArenaBattleLoopRequest(ArenaEndBattleLoopData data)
        : base(data)
    {
    }

    [SfcParameter("lu")] public string LoopUuid { get; set; } = "";
}

[SfcResponse("n.loop.end_arena_battle")]
public sealed class EndArenaBattleLoopResponse : BackendResponse
{
    [SfcParameter("res", optional: true)] public List<ResourceData>? UpdatedResources { get; set; }
    /// <summary>
    /// Not nullable, so a highscore that was left out cannot be told from one of 0.
    /// </summary>
    [SfcParameter("pH", optional: true)] public int PreviousHighscore { get; set; }
    [SfcParameter("arenaRemote", optional: true)] public ArenaData.RemoteData? Remote { get; set; }
    [SfcParameter("arenaPrivate", optional: true)] public ArenaData.PrivateData? Private { get; set; }
}
