/*
 * Plays a client battle with random moves and has a BattleReferee check the claimed moves on a
 * server battle begun from the same seed. Match holds both sides: PlayOn plays and records a
 * batch, then Send starts a new server and lets it judge the claims. Honest batches must be
 * accepted and leave equal state hashes. After a refused one the client takes over the server's
 * snapshot and plays on from there.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>A client that does anything the rules allow, and a server that checks it with the same engine.</summary>
public class RefereeTests
{
    /// <summary>
    /// The environment variable sets the number of battles for longer runs; if it is missing or no
    /// integer, 60 are played.
    /// </summary>
    private static readonly int Battles = int.TryParse(Environment.GetEnvironmentVariable("KELVAR_CHECKED_BATTLES"), out var count) ? count : 60;

    public static TheoryData<bool> Contents => [false, true];

    [Theory]
    [MemberData(nameof(Contents))]
    public void An_honest_client_is_never_rolled_back(bool hasRandomAbilities)
    {
        foreach (var match in Matches(hasRandomAbilities))
        {
            while (match.PlayOn())
            {
                // About one batch in eight sends all moves from the beginning again, so claims the
                // server has already taken must be accepted too.
                Assert.True(match.Send(everything: match.Player.Next(8) == 0), $"Battle {match.Seed}");
            }

            Assert.Equal(BattleStateHash.Of(match.Client), BattleStateHash.Of(match.Server!));
        }
    }

    [Theory]
    [MemberData(nameof(Contents))]
    public void A_cheat_is_rolled_back_and_the_battle_goes_on_as_the_servers(bool hasRandomAbilities)
    {
        var refusals = 0;
        foreach (var match in Matches(hasRandomAbilities))
        {
            // Passes alternate between those that may cheat, which do so one time in three, and
            // honest ones. A refusal in an honest pass means that the rollback before it left the
            // client astray.
            for (var cheats = true; match.PlayOn(cheats && match.Player.Next(3) == 0); cheats = !cheats)
            {
                if (!match.Send(everything: false))
                {
                    refusals++;
                    Assert.True(cheats, $"Battle {match.Seed} went astray again after a rollback.");
                    match.Client.ServerFailedValidation(BattleSnapshot.Of(match.Server!));
                    Assert.True(BattleStateHash.Of(match.Client) == BattleStateHash.Of(match.Server!), $"Battle {match.Seed} is not the server's after a rollback.");
                    Assert.DoesNotContain(match.Client.Commands, command => command is BattleCommand.Force);
                }
            }
        }

        // With 60 battles at least 31 refusals are needed, which shows that the cheats were really
        // noticed.
        Assert.True(refusals > Battles / 2);
    }

    [Fact]
    public void A_move_that_the_rules_refuse_counts_for_nothing_with_the_casts_before_it()
    {
        var content = new StarterContent().Build();
        var server = new BattleManager(StarterContent.Model(content), seed: 1);
        server.StartBattle();
        var start = BattleSnapshot.Of(server);
        List<ClientMove> taken = [];
        var farApart = BattleSnapshot.CreateClientMove(server, new TileSwap(new CellCoord(0, 0), new CellCoord(9, 9)), [], 0);
        var uncharged = BattleSnapshot.CreateClientMove(server, null, [new ClientAbility { CasterIndex = 0 }, new ClientAbility { CasterIndex = 99 }], 0);

        // Both claims go to the same server, so the first refusal must already leave it untouched
        // for the second.
        Assert.False(new BattleReferee(server, taken, continues: 0).Judge([farApart]));
        Assert.False(new BattleReferee(server, taken, continues: 0).Judge([uncharged]));

        Assert.Empty(taken);
        Assert.True(BattleSnapshot.Matches(server, start));
    }

    private static IEnumerable<Match> Matches(bool hasRandomAbilities)
    {
        var battles = new RandomBattle(new BattleContent(GameContent.Load()));
        for (var seed = 0; seed < Battles; seed++)
        {
            // New random content comes with seeds 0, 20 and 40, so 60 battles share three sets and
            // the game content loaded above is not played.
            if (hasRandomAbilities && seed % 20 == 0)
            {
                var content = new StarterContent();
                new RandomAbilities(content, seed).AddDragons(40);
                battles = new RandomBattle(content.Build());
            }

            yield return new Match(battles, seed);
        }
    }

    private sealed class Match
    {
        private const int MostTurns = 40;

        private readonly RandomBattle _battles;
        /// <summary>
        /// Kept from one Send to the next. Each server starts from the beginning, so earlier moves
        /// reach it only through this list.
        /// </summary>
        private readonly List<ClientMove> _taken = [];
        private readonly List<ClientMove> _moves = [];
        /// <summary>
        /// Casts since the last recorded move; they are claimed together with the next one.
        /// </summary>
        private readonly List<ClientAbility> _casts = [];
        private int _sent;
        private int _continues;

        public Match(RandomBattle battles, int seed)
        {
            _battles = battles;
            Seed = seed;
            Player = new Random(seed);
            // Start reads the battles and the seed, so both must be set before it.
            Client = Start();
            Client.AbilityExecuted += (caster, focus) => _casts.Add(new ClientAbility { CasterIndex = (short)caster, FocusedDragon = (short)focus });
            Client.MoveExecuted += swap => Record(swap);
        }

        public int Seed { get; }

        public Random Player { get; }

        public BattleManager Client { get; }

        public BattleManager? Server { get; private set; }

        /// <summary>Plays a batch of moves. A defeat is paid for twice.</summary>
        public bool PlayOn(bool cheats = false)
        {
            if (Client.BattleSystem.CurrentTurn > MostTurns)
            {
                return false;
            }

            // A third defeat ends the match. This comes before the check for the end, since a
            // bought continue can reopen the battle.
            if (Client.InstanceData.CurrentState == BattleGameState.Lost && _continues < 2)
            {
                _continues++;
                Client.EventBus.ContinuePurchased.Invoke();
            }

            if (Client.InstanceData.IsOver)
            {
                return false;
            }

            // The damage is dealt past the recorded moves, so the server cannot arrive at the same
            // state. With no active enemy nothing happens.
            if (cheats && Client.BattleSystem.ActiveEnemyDragons is [var victim, ..])
            {
                victim.ReceiveDamage(new BattleDamageParameters(1_000_000, DamageType.Basic, DamageOrigin.Basic, Attacker: null));
            }

            // Counts recorded moves, not acts: with 5 recorded and 2 drawn it goes on until there
            // are 7 or the battle is over.
            for (var batch = _moves.Count + Player.Next(1, 4); _moves.Count < batch && !Client.InstanceData.IsOver;)
            {
                RandomBattle.Act(Client, Player);
            }

            // Casts that no swap followed are recorded without one, or the server would never hear
            // of them.
            if (_casts.Count > 0)
            {
                Record(null);
            }

            return true;
        }

        public bool Send(bool everything)
        {
            Server = Start();
            var claims = _moves[(everything ? 0 : _sent)..];
            // Refused moves count as sent too, so the next partial claim starts with what was
            // played after the rollback.
            _sent = _moves.Count;
            return new BattleReferee(Server, _taken, _continues).Judge(claims);
        }

        private void Record(TileSwap? swap)
        {
            _moves.Add(BattleSnapshot.CreateClientMove(Client, swap, _casts, _moves.Count));
            // Otherwise the next move would claim the same casts again.
            _casts.Clear();
        }

        /// <summary>
        /// Client and server both begin here with the same model and seed, so the same moves lead
        /// to the same state.
        /// </summary>
        private BattleManager Start()
        {
            var battle = new BattleManager(_battles.CreateModel(Seed), Seed);
            battle.StartBattle();
            return battle;
        }
    }
}
