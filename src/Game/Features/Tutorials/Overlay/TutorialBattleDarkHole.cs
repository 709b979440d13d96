using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;
using Zodireru.Mvc;
using static Kelvar.Data.TutorialTileType;

namespace Kelvar;

/// <summary>Darkens a battle but for some cells of its board, and shows the move that they allow.</summary>
public sealed partial class TutorialBattleDarkHole : Component
{
    /// <summary>One for each <see cref="TutorialTileType"/>, in its order.</summary>
    [Authored] private Sprite[] _pieces = [];
    [Authored] private Picture _cellTemplate;
    [Authored] private RectTransform _board;

    /// <summary>Lies between the two cells of a swap, turned the way that it goes.</summary>
    [Authored] private RectTransform _swipe;
    [Authored] private RectTransform _swipingHand;
    [Authored] private RectTransform _tap;

    /// <summary>Row by row from the top.</summary>
    public List<TutorialTileType> Tiles { get; set; } = [];

    private Vector2 CellSize => _board.Size / new Vector2(BattleSystem.GridWidth, BattleSystem.GridHeight);

    /// <summary>The move of the running battle that the mask asks for: two cells in one frame, or the cell with the arrow.</summary>
    public static TileSwap? FindMove(List<TutorialTileType> tiles)
    {
        if (!ApplicationFacade.TryGetManager<BattleManager>(out var battle))
        {
            return null;
        }

        using var swaps = GridController.GetAllTileSwaps(battle.Board);
        using var taps = GridController.GetAllTileTaps(battle.Board);
        return swaps.Concat(taps).Where(IsFramed).Cast<TileSwap?>().FirstOrDefault();

        bool IsFramed(TileSwap move) => (Piece(move.FromCoord), Piece(move.ToCoord), move.ToCoord.x - move.FromCoord.x, move.ToCoord.y - move.FromCoord.y)
            is (HoleArrow, HoleArrow, 0, 0) or (EndLeft, EndRight, 1, 0) or (EndRight, EndLeft, -1, 0) or (EndTop, EndBottom, 0, 1) or (EndBottom, EndTop, 0, -1);

        TutorialTileType Piece(CellCoord cell) => tiles.ElementAtOrDefault((cell.y * BattleSystem.GridWidth) + cell.x);
    }

    /// <summary>Only the cells of the move take a touch. The rest of a match is in sight, but would allow a lesser move.</summary>
    protected override void OnStart()
    {
        var move = FindMove(Tiles);
        for (var at = 0; at < BattleSystem.GridWidth * BattleSystem.GridHeight; at++)
        {
            var (piece, cell) = (_cellTemplate.Instantiate(_board), new CellCoord(at % BattleSystem.GridWidth, at / BattleSystem.GridWidth));
            (piece.Art, piece.CatchesPointer) = (_pieces[(int)Tiles.ElementAtOrDefault(at)], cell != move?.FromCoord && cell != move?.ToCoord);
            (piece.Transform.AnchoredPosition, piece.Transform.Size) = (GetPlace(cell), CellSize);
        }

        if (move is { } shown)
        {
            ShowMove(GetPlace(shown.FromCoord), GetPlace(shown.ToCoord));
        }
    }

    private Vector2 GetPlace(CellCoord cell) =>
        new Vector2(cell.x - ((BattleSystem.GridWidth - 1) / 2f), ((BattleSystem.GridHeight - 1) / 2f) - cell.y) * CellSize;

    private void ShowMove(Vector2 from, Vector2 to)
    {
        var sign = from == to ? _tap : _swipe;
        (sign.GameObject.Active, sign.AnchoredPosition) = (true, (from + to) / 2);
        var turn = new Vector3(0, 0, from.X == to.X ? 90 : 0);
        (_swipe.LocalEulerAngles, _swipingHand.LocalEulerAngles) = (turn, -turn);
        _swipingHand.LocalScale = new Vector3(CountHidden(sign.AnchoredPosition, -1) < CountHidden(sign.AnchoredPosition, 1) ? -1 : 1, 1, 1);

        // At the right edge, the hand has room only on its other side.
        _tap.LocalScale = new Vector3(from.X > 1.5f * CellSize.X ? -1 : 1, 1, 1);
    }

    /// <summary>How many gems of the match lie below the hand when it comes from that side.</summary>
    private int CountHidden(Vector2 middle, int side)
    {
        var hand = new Vector2(240, 260);
        return Tiles.Index().Count(tile => tile.Item != Full && GetPlace(new CellCoord(tile.Index % BattleSystem.GridWidth, tile.Index / BattleSystem.GridWidth)) - middle is var way
            && way.X * side > 0 && way.X * side < hand.X && way.Y < 0 && way.Y > -hand.Y);
    }
}
