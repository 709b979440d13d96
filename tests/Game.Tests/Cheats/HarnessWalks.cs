/*
 * Walks through the shop started by its test harness, without the rest of the game, and opens it a
 * second time with the Enter key.
 */
namespace Kelvar.Game.Tests.Cheats;

internal static class HarnessWalks
{
    [Walk("veteran", "harness-shop", "harness-shop-again")]
    public static void Shop(Tourist tourist)
    {
        try
        {
            Assert.True(Harnesses.TryStart(Harnesses.All["shop"]));
            tourist.WaitFor<ShopView>();
            tourist.Stop("harness-shop");

            tourist.Stage.Press(Engine.Key.Enter);
            tourist.WaitFor<ShopView>();
            tourist.Tap("arenaTab");
            tourist.Settle();
            tourist.Pass(1);
            tourist.Stop("harness-shop-again");
            // The pattern allows one character or none between 12 and 5, so 12.5, 12,5 and 125 all
            // match.
            Assert.Matches("12.?5", tourist.Read());

            tourist.Tap("buy");
            tourist.Settle();
            Assert.Null(Tourist.Screen.CurrentPopup);
        }
        finally
        {
            // The flag is static and would stay set for later walks if a check failed before this
            // point.
            TestHarness.IsRunning = false;
        }
    }
}
