/*
 * Plays battles twice over, once on the served game's server and once in a local BattleManager, to
 * see what the battle cheats do to both. Replay orders a battle with fixed seeds and builds the
 * client's battle from the same seeds and the server's team. Move then plays one random move,
 * sends it for validation and takes over the server's state when it is refused. Replay has to run
 * before Move, because the client is null until then. The casts, the move counter and the player's
 * random source are shared by the moves of a test.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Cheats;

public sealed class BattleCheatTests : IDisposable
{
    private readonly ServedGame _served = new();
    private readonly List<ClientAbility> _casts = [];
    private readonly Ombrel.Match3Engine.Random _player = new(1);
    private BattleManager _client = null!;
    private int _moves;

    public BattleCheatTests() => _served.Game.Services.GameServer.World.AllowsCheats = true;

    private static ICheatBackend Cheats => ApplicationFacade.GetManager<ICheatBackend>();

    /// <summary>
    /// Looked up anew at each access, so it shows the battle that the server holds now, even after
    /// a cheat or a new start has replaced it.
    /// </summary>
    private StartedBattle Kept => _served.Game.Services.GameServer.World.Accounts.Find(1)!.Player!.Battle!;

    public void Dispose() => _served.Dispose();

    [Fact]
    public void A_replayed_battle_is_checked_and_is_won_wave_by_wave_on_demand()
    {
        // Ordered before Replay has set up a battle, so there is no wave to win.
        _served.AskInVain(Cheats.WinWave());
        var waves = Replay().Model.GetAllWaveDatas().Count;
        Assert.True(waves > 1 && Move(), "An honest move is taken.");

        // Two tries for each wave, so three waves allow six. The limit ends the loop if the battle
        // never does, and the check for Won then fails.
        for (var tries = 0; tries < 2 * waves && !_client.InstanceData.IsOver; tries++)
        {
            _served.Ask(Cheats.WinWave());
            // The cheat reached the server alone. This move still starts from the client's old
            // state, so it may be refused and bring the new state over; its result is left unread
            // for that reason.
            Move();
            Assert.True(_client.InstanceData.IsOver || Move(), "The game goes on from the server's state.");
        }

        Assert.Equal(BattleGameState.Won, _client.InstanceData.CurrentState);
        // The victory is worked out again from the server's own record, on a copy made by the with
        // expression.
        Assert.True(new CheckedBattle(Kept with { }, _client.Content.Game).GetResult().IsPlayerVictory);
    }

    [Fact]
    public void Settings_last_and_a_defeat_can_be_ordered()
    {
        Replay();
        _served.Ask(Cheats.SetBattleSettings(new() { InfinitePlayerHealth = true, InfinitePlayerSpirit = true, InfiniteEnemyHealth = true }));
        for (var i = 0; i < 8; i++)
        {
            Move();
            Assert.All(_client.BattleSystem.AllPlayerDragons, dragon => Assert.Equal((dragon.StaminaMax, dragon.SpiritMax), (dragon.Stamina, dragon.Spirit)));
        }

        _served.Ask(Cheats.LoseBattle());
        Move();
        Assert.Equal(BattleGameState.Lost, _client.InstanceData.CurrentState);
    }

    [Fact]
    public void Loot_can_be_forced()
    {
        _served.AskInVain(Cheats.CheatSetRandomLootParams(new() { RareDropMode = 3 }));
        _served.Ask(Cheats.CheatSetRandomLootParams(new() { RareDropMode = 2, RareDropId = "found runes", LootNoiseMode = 2, NoiseValue = -100 }));
        // The three calls of NextLoot below each start a battle, so their order counts: the rare
        // drop is expected in the second and none in the third.
        _served.Ask(Cheats.CheatSetPityTimer(1));

        Assert.All(NextLoot().SelectMany(drop => drop.Loots), item => Assert.Equal(1, item.ResourcePair!.Amount));
        Assert.Equal("found runes", NextLoot().Select(drop => drop.RareLootId).Single(id => !string.IsNullOrEmpty(id)));
        Assert.DoesNotContain(NextLoot().SelectMany(drop => drop.Loots), item => item.IsRare);

        List<DragonLootList> NextLoot()
        {
            // The old battle is removed first so that a new one, with new loot, can be started.
            _served.ChangeOnServer(player => player.State.Battle = null);
            ServedBattles.Start(_served);
            return Kept.Loot;
        }
    }

    private BattleManager Replay()
    {
        var enemies = BattleDatabase.Get().GetBattleByNodeIdAndMode("R1C2N2", default)!;
        _served.Ask(Cheats.ReplayBattle(new ReplayData
        {
            Match3Seed = 5,
            BattleSeed = 6,
            PveData = enemies,
            PlayerDragons = [new() { Id = "ramfo_mossknoll", Level = 15, Tier = 1, AbilityLevel = 1 }, new() { Id = "foatu_brinebell", Level = 15, Tier = 1, AbilityLevel = 1 }],
        }));
        var model = new BattleModel(ApplicationFacade.GetModel<BattleModel>().Content) { PlayerTeam = Kept.Team, IsServerAuthoritative = true };
        model.SetRawBattleData(enemies);
        // Seeds 5 and 6 repeat Match3Seed and BattleSeed of the order above. With others the two
        // boards would differ and an honest move would be refused.
        _client = new BattleManager(model, seed: 0, new(5), new(6));
        _client.StartBattle();
        _client.AbilityExecuted += (caster, focus) => _casts.Add(new ClientAbility { CasterIndex = (short)caster, FocusedDragon = (short)focus });
        return _client;
    }

    /// <summary>Makes a move and has it checked. False when the server had another state, which the battle then takes.</summary>
    private bool Move()
    {
        ClientMove? move = null;
        _client.MoveExecuted += Record;
        // An act may cast an ability instead of swapping tiles, so it is repeated until a swap has
        // been recorded.
        while (move == null)
        {
            RandomBattle.Act(_client, _player);
        }

        // Left connected, this recorder would also run during the next move and count _moves
        // twice.
        _client.MoveExecuted -= Record;
        _casts.Clear();
        var answer = _served.Ask(ServedGame.Backend.ValidateBattleMove(new ValidateBattleRequest([move])));
        if (!answer.Validated)
        {
            _client.ServerFailedValidation(answer.GameState);
            _client.Update();
        }

        return answer.Validated;

        void Record(Ombrel.Match3Engine.TileSwap swap) => move = BattleSnapshot.CreateClientMove(_client, swap, _casts, _moves++);
    }
}
