using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Has the server check the moves that were made since the last time.</summary>
[SfcRequest("n.battle.validate")]
public sealed class ValidateBattleRequest : ThriftBackendRequest<ValidateBattleResponse>, IRepeatable
{
    public ValidateBattleRequest()
    {
    }

    public ValidateBattleRequest(List<ClientMove> batchClientMoves)
        : base(new BatchClientMove { Moves = batchClientMoves })
    {
    }
}

/// <summary>Has the server check a whole battle once more.</summary>
[SfcRequest("n.battle.revalidate")]
public sealed class ReValidateBattleRequest : ThriftBackendRequest<ValidateBattleResponse>, IRepeatable
{
    public ReValidateBattleRequest()
    {
    }

    public ReValidateBattleRequest(RevalidationPayload payload)
        : base(payload)
    {
    }
}

[SfcResponse("n.battle.validate")]
[SfcResponse("n.battle.revalidate")]
public sealed class ValidateBattleResponse : BackendResponse
{
    private GameState? _gameState;

    /// <summary>The moves are right.</summary>
    [SfcParameter("val")] public bool Validated { get; set; }
    [SfcParameter("gst", optional: true)] public string? SerializedGameState { get; set; }
    [SfcParameter("invl", optional: true)] public List<string>? SerializedReplay { get; set; }

    /// <summary>The state of the battle to go back to when a move was wrong.</summary>
    public GameState GameState => _gameState ??=
        SerializationUtils.DeserializeFromBinary<GameState>(Convert.FromBase64String(SerializedGameState ?? throw new FormatException(
            "The server sent no state of the battle to go back to.")));
}
