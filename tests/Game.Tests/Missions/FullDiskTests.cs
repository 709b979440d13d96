/*
 * Lets the server refuse two mission commands as if its disk were full, and checks that the player
 * sees an error and can repeat the step. The Doorkeeper throws while _isFull is set, and TryInVain
 * sets it for just one tap.
 */
using Kelvar.Data;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Framework;

namespace Kelvar.Game.Tests.Missions;

public sealed class FullDiskTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");
    private volatile bool _isFull;

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Whose_chest_or_choice_there_is_no_room_to_keep_learns_why_and_can_do_it_again()
    {
        _tourist.Arrive();
        _tourist.Change(static player => player.Wallet[ResourceType.HallrimKeys] = 7);
        _tourist.EnterLodge();
        _tourist.World.Doorkeeper = command =>
        {
            // The "or" belongs to the pattern, so _isFull guards both commands.
            if (_isFull && command is "n.missions.collect" or "n.missions.choose_difficulty")
            {
                throw new CommandException("No space left on device", ErrorType.PreferencesInsufficientSpace);
            }
        };

        TryInVain("notes/open");
        _tourist.Tap("notes/open");
        _tourist.SeeRewards();
        _tourist.WaitForPopup<ChallengePopupHandler>();

        TryInVain("tougher");
        // The refused choice is still open, so entering the lodge again must ask for it.
        _tourist.Back();
        _tourist.EnterLodge();
        _tourist.WaitForPopup<ChallengePopupHandler>();
    }

    private void TryInVain(string button)
    {
        _isFull = true;
        _tourist.Tap(button);
        _tourist.Game.RunUntil(static () => CorePopup.Topmost is ErrorPopupHandler);
        // Cleared before the popup closes, so the next try goes through.
        _isFull = false;
        ((ErrorPopupHandler)CorePopup.Topmost!).ClosePopup();
        _tourist.Settle();
    }
}
