using System.Runtime.CompilerServices;
using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;
using BattleRandom = Ombrel.Match3Engine.Random;

namespace Kelvar.LocalServices.Features;

/// <summary>A player's battle in the engine that the client plays with, for the length of one command.</summary>
internal sealed class CheckedBattle
{
    private const int LeastMoves = 3;

    private static readonly ConditionalWeakTable<GameContent, BattleContent> Contents = [];

    private readonly StartedBattle _saved;
    private readonly BattleManager _battle;

    public CheckedBattle(StartedBattle saved, GameContent content)
    {
        _saved = saved;
        Model = new BattleModel(ContentOf(content)) { PlayerTeam = saved.Team, IsServerAuthoritative = true };
        Model.SetupBattle(new BattleModel.BattleSetupInfo
        {
            Type = saved.Type,
            AlphaHp = saved.AlphaHp,
            AlphaDamageDealt = saved.AlphaDamageDealt,
            ValidTiles = saved.ValidTiles,
        });
        Model.SetRawBattleData(Unpack<BattleData>(saved.Enemies));
        _battle = new BattleManager(Model, seed: 0, new BattleRandom(saved.BoardSeed), new BattleRandom(saved.RulesSeed));
        _battle.StartBattle();
    }

    public BattleModel Model { get; }

    /// <summary>Whether the board has some moves to choose from. One with a single move looks as if the game cheated.</summary>
    public bool OffersChoice
    {
        get
        {
            using var moves = GridController.GetAllTileSwaps(_battle.Board);
            return moves.Count >= LeastMoves;
        }
    }

    public static BattleContent ContentOf(GameContent content) => Contents.GetValue(content, static game => new BattleContent(game));

    public static string Pack(IRecord record) => Convert.ToBase64String(SerializationUtils.SerializeToBinary(record));

    /// <summary>Whether the moves so far have decided it.</summary>
    public bool IsFoughtOut
    {
        get
        {
            Judge([]);
            return _battle.InstanceData.IsOver;
        }
    }

    /// <summary>The first board, with both generators as they were before anything was drawn: the client draws it all again.</summary>
    public string PackOpening()
    {
        var state = BattleSnapshot.Of(_battle);
        (state.M3Random, state.BtlRandom) = (Seeded(_saved.BoardSeed), Seeded(_saved.RulesSeed));
        return Pack(state);
    }

    public string PackSetup() => Pack(new BattleSetupInfo
    {
        Type = _saved.Type,
        Category = _saved.Category,
        BattleId = _saved.BattleId,
        Team = _battle.BattleSystem.AllPlayerDragons.ConvertAll(dragon => new DragonInfo { Uid = dragon.Data.Uid, Index = dragon.TeamPosition }),
    });

    public string PackState() => Pack(BattleSnapshot.Of(_battle));

    /// <summary>A battle that has ended takes no more moves.</summary>
    public bool Judge(List<ClientMove> claims)
    {
        var taken = Unpack<BatchClientMove>(_saved.Moves).Moves ?? [];
        var known = taken.Count;
        var agrees = new BattleReferee(_battle, taken, _saved.Continues) { AfterMove = place => Cheat(place, isNew: place >= known) }.Judge(claims);
        _saved.Moves = _saved.Outcome == null && taken.Count > 0 ? Pack(new BatchClientMove { Moves = taken }) : _saved.Moves;
        return agrees;
    }

    /// <summary>What the moves so far have brought about. A battle that was broken off counts as lost.</summary>
    public BattleEndData GetResult()
    {
        Judge([]);
        var isWon = _battle.InstanceData.CurrentState == BattleGameState.Won;
        Model.WriteBattleEndData(isWon, _battle.BattleSystem.AlphaCurrentDamageDealt, _saved.Category, _saved.BattleId);
        return Model.BattleEndData;
    }

    /// <summary>The same for the arena's log.</summary>
    public ArenaEndBattleLoopData GetArenaReport(bool mayBeWon) => ArenaReport.Of(_battle, GetResult().IsPlayerVictory && mayBeWon);

    public static T Unpack<T>(string? packed) where T : IRecord, new() =>
        packed == null ? new T() : SerializationUtils.DeserializeFromBinary<T>(Convert.FromBase64String(packed));

    private void Cheat(int place, bool isNew)
    {
        if (isNew && _saved.NextCheats != BattleCheats.None)
        {
            (_saved.Cheats[place], _saved.NextCheats) = (_saved.NextCheats, _saved.NextCheats.Lasting());
        }

        if (_saved.Cheats.TryGetValue(place, out var cheats))
        {
            cheats.ApplyTo(_battle);
        }
    }

    private static RandomState Seeded(int seed)
    {
        var state = BattleSnapshot.Of(new BattleRandom(seed));
        state.InitialSeed = seed;
        return state;
    }
}
