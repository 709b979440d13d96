/*
 * Checks two debugging aids: a shape drawn into the scene, by the colour of single pixels, and the
 * cheat settings, by what remains after copying, clearing and consuming.
 */
using System.Numerics;

namespace Kelvar.Game.Tests.Cheats;

public sealed class DebugToolTests
{
    [Fact]
    public void A_square_is_drawn_around_its_place_for_its_time()
    {
        using var test = new TestStage();
        PositionVisualDebugUtil.DrawGizmo(Vector3.UnitX, size: 1, PositionVisualDebugUtil.Shape.Square, duration: 1);
        test.Run();

        // A world unit is 102.4 pixels of this picture, and half a side 0.7071 units.
        Assert.Equal([true, true, false], [IsCyan(390 + 72, 512), IsCyan(390, 512 - 73), IsCyan(390, 512)]);
        test.Run(frames: 70);
        Assert.False(IsCyan(390 + 72, 512));

        bool IsCyan(int x, int y)
        {
            using var picture = test.TakePicture();
            return picture.GetPixel(x, y) is { Red: < 60, Green: > 200, Blue: > 200 };
        }
    }

    [Fact]
    public void Copied_battle_cheats_share_nothing_and_a_forced_prize_comes_once()
    {
        var first = new CheatModel.BattleCheatsSettings(isSilent: false) { GridSeed = 7, ForcedMoves = { new() } };
        var copy = new CheatModel.BattleCheatsSettings(first, isSilent: true);
        first.Clear();
        // Clear empties the forced moves but keeps the grid seed. The copy still has its move, so
        // the two lists are separate.
        Assert.Equal((7, 0, 1), (first.GridSeed, first.ForcedMoves.Count, copy.ForcedMoves.Count));

        var boxes = new CheatModel.DraftsCheatsSettings();
        boxes.SetRewardForBox("box", "egg");
        Assert.Equal(["egg", ""], [boxes.ConsumeRewardIdForBox("box"), boxes.ConsumeRewardIdForBox("box")]);
    }
}
