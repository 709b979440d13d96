/*
 * Walks a player through deeds that the server refuses for want of disk space, then checks that
 * they succeed afterwards. FillDiskFor carries the pattern: it makes the world's Doorkeeper throw
 * for one named command, sends the deed, waits for the error popup, lifts the refusal and closes
 * the popup. The tests then wait for the rewards or the changed model without sending the deed
 * again themselves.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Arena;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Missions;
using Kelvar.Game.Tests.People;
using Kelvar.Game.Tests.Roster;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Backend;

/// <summary>Whose deed there is no room to keep learns why, and has it done once he has made some.</summary>
public sealed class FullDiskTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void The_chest_of_the_missions_and_the_choice_after_it()
    {
        _tourist.Arrive();
        _tourist.Change(static player => player.Wallet[ResourceType.HallrimKeys] = 7);
        _tourist.EnterLodge();

        FillDiskFor("n.missions.collect", () => _tourist.Tap("notes/open"));
        _tourist.SeeRewards();
        _tourist.WaitForPopup<ChallengePopupHandler>();

        var missions = ApplicationFacade.GetModel<MissionsModel>();
        // Taken before the tap, since the proof is a rise above this value and not a particular
        // difficulty.
        var before = missions.CurrentDifficulty;
        FillDiskFor("n.missions.choose_difficulty", () => _tourist.Tap("tougher"));
        _tourist.Until(() => missions.CurrentDifficulty > before);
    }

    [Fact]
    public void What_letters_bring()
    {
        _tourist.Arrive();
        _tourist.ChangeMail(static mail => mail.Send("end of the trail"));
        _tourist.OpenMailbox();
        FillDiskFor("n.msgcenter.consume_all", () => _tourist.Tap("claimAll"));
        _tourist.SeeRewards();
    }

    [Fact]
    public void A_streak_that_the_player_pays_to_keep()
    {
        _tourist.Arrive();
        _tourist.OpenArena();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
        BattleWalks.Begin(_tourist).Rest();
        ArenaWalks.Flee(_tourist);
        _tourist.WaitForPopup<FleePopupHandler>().OnConfirm();
        BattleWalks.WaitForResult<BattleArenaEndScreen>(_tourist);
        _tourist.Tap("continue");

        // The argument is evaluated before the call, so the popup is already open when the refusal
        // is set up, and just its purchase runs under it.
        FillDiskFor("n.arena.winstreak", _tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>().OnBuyWinStreakUpsell);
        _tourist.Until(static () => ArenaModel.Own.CurrentWinStreak == 3);
        ArenaWalks.Rest(_tourist);
    }

    /// <summary>
    /// The deed is the command's exact name; other commands pass the Doorkeeper untouched, so the
    /// game can go on talking to the server meanwhile.
    /// </summary>
    private void FillDiskFor(string deed, Action send)
    {
        _tourist.World.Doorkeeper = command =>
        {
            if (command == deed)
            {
                throw new CommandException("No space left on device", ErrorType.PreferencesInsufficientSpace);
            }
        };
        send();
        _tourist.Game.RunUntil(static () => CorePopup.Topmost is ErrorPopupHandler);
        // The refusal has to be lifted before the popup closes: a command sent again on closing
        // would otherwise be turned away once more, and the waits in the tests would not end.
        _tourist.World.Doorkeeper = null;
        ((ErrorPopupHandler)CorePopup.Topmost!).ClosePopup();
    }
}
