/*
 * Tries the rules of the services on a player in a TestWorld, with no game or connection. Each
 * test changes the player's state, runs a rule and checks the amounts, or the error that a refused
 * command carries. Time passes by building a second player over the same account with a later Now,
 * so the state lives in the account and the clock stands still.
 */
using Kelvar.Data;
using Kelvar.LocalServices.GameServer;
using Kelvar.LocalServices.Features;
using OmbrelNet.Framework;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Backend;

public sealed class ServerRulesTests : IDisposable
{
    private const long Minute = 60_000;

    private readonly TestWorld _world = new();
    private readonly KeptPlayer _player;

    public ServerRulesTests() => _player = _world.NewPlayer();

    private long Start => _player.Now;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void Every_command_of_the_game_has_its_handler()
    {
        var handlers = new CommandTable([typeof(CommandTable).Assembly]);
        var commands = typeof(GetPlayerGameRequest).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsDefined(typeof(SfcRequestAttribute), inherit: false)).ToList();

        // Keeps the next check honest, which would also pass if the search had found no commands.
        Assert.Contains(typeof(UpsellBuyDragonScaleRequest), commands);
        Assert.DoesNotContain(commands, command => handlers.Find(command) == null);
    }

    [Fact]
    public void Energy_grows_by_units_until_it_is_full()
    {
        var spent = _player.Energies.Spend(ResourceType.PuzzleEnergy, 5, ErrorType.BattleNotEnoughResources);
        Assert.Equal((25, Start), (spent.Amount, spent.Timestamp));

        var later = At(Start + (12 * Minute), _player).Energies.Grow(ResourceType.PuzzleEnergy);
        // A unit takes five minutes. Twelve minutes give two, 25 + 2 = 27, and the timestamp moves
        // on by ten only, so the odd two minutes count towards the next unit.
        Assert.Equal((27, Start + (10 * Minute)), (later.Amount, later.Timestamp));

        var muchLater = At(Start + (24 * 60 * Minute), _player).Energies.Grow(ResourceType.PuzzleEnergy);
        // Once full at 30, the timestamp is the present, so no time is saved up for later
        // spending.
        Assert.Equal((30, Start + (24 * 60 * Minute)), (muchLater.Amount, muchLater.Timestamp));
    }

    [Fact]
    public void A_new_level_brings_its_gift_and_fills_the_energy()
    {
        _player.Energies.Spend(ResourceType.PuzzleEnergy, 20, ErrorType.BattleNotEnoughResources);
        var runes = _player.Wallet[ResourceType.Rune];
        _player.Wallet[ResourceType.Xp] += 150;

        _player.CelebrateLevels(before: 1);

        Assert.Equal(3, _player.PlayerLevel);
        Assert.Equal((runes + 10, 30), (_player.Wallet[ResourceType.Rune], _player.Wallet[ResourceType.PuzzleEnergy]));
        // Two levels were gained at once, from 1 to 3, yet there is a single piece of news.
        Assert.IsType<PlayerLeveledUp>(Assert.Single(_player.News));
    }

    [Fact]
    public void Missions_count_what_they_ask_for_and_pay_once()
    {
        _player.Game.BuildingState.BuildingsLevelsEntryPoint = [new() { Building = (int)BuildingType.Missions, Level = 4 }];
        // Slots are filled from the building's level, so this has to follow the change above.
        _player.Missions.Renew();
        Assert.Equal(4, _player.Missions.Slots.All.Count);
        var mission = _player.Missions.Slots.All[0];
        Assert.Equal(ErrorType.MissionClaimRequirementsNotMet, Refused(() => _player.Missions.Claim(0)));

        _player.Missions.Count(mission.MissionType, 100);

        Assert.NotEmpty(_player.Missions.Claim(0).RawResourcesGiven);
        Assert.Equal(1, _player.Wallet[ResourceType.HallrimKeys]);
        Assert.Equal(ErrorType.MissionClaimAlreadyClaimed, Refused(() => _player.Missions.Claim(0)));
        Assert.Equal(ErrorType.MissionClaimInvalidMission, Refused(() => _player.Missions.Claim(9)));
        Assert.Equal(ErrorType.MissionRerollAlreadyClaimed, Refused(() => _player.Missions.Slots.Reroll(0)));

        // Succeeds because the refused reroll of the claimed mission started no delay. This one
        // does, which is why slot 2 is refused next.
        _player.Missions.Slots.Reroll(1);
        Assert.Equal(ErrorType.MissionRerollNotReady, Refused(() => _player.Missions.Slots.Reroll(2)));
    }

    /// <summary>
    /// Accepts subclasses of BackendException too, and fails if the command goes through.
    /// </summary>
    private static ErrorType Refused(Action command) => Assert.ThrowsAny<BackendException>(command).Error.ErrorType;

    private KeptPlayer At(long now, KeptPlayer before) => new(before.Account, _world.World) { Now = now };
}
