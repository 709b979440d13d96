/*
 * Builds tutorials from lists of steps and refuses those a player could not follow. ReadEntry
 * passes each entry to ReadStep together with the step before it, whose screen carries over.
 * ReadStep derives the step's type from the words present, and from that type ReadEnd chooses the
 * default ending. AddHole and ReadBoard then turn the measures of a hole or the drawing of a board
 * into what the game shows, while spoken lines go into the draft through DialogueSection.
 */
using Kelvar.Battle;
using Kelvar.Data;
using static Kelvar.Data.TutorialTileType;

namespace Kelvar.ContentBuilder.Data;

/// <summary>Tutorials as lists of steps. What a step shows follows from what it is given; content/data/tutorials.yaml explains the words.</summary>
public sealed class TutorialSection : Section
{
    private const char Dark = '.';
    private const char Pointed = '!';
    /// <summary>
    /// Anchors at one half, so offsets count from the centre of the stage.
    /// </summary>
    private const double Middle = 0.5;

    /// <summary>Of the stage.</summary>
    private const int HalfWidth = 576;
    /// <summary>
    /// With HalfWidth this makes a stage of 1152 by 2048 units, on which x runs from -576 to 576
    /// and y from -1024 to 1024.
    /// </summary>
    private const int HalfHeight = 1024;

    private const int SmallestHole = 20;

    /// <summary>In seconds, while the player can do nothing.</summary>
    private const double LongestDelay = 10;

    /// <summary>
    /// A word that ReadStep is to understand must stand here too, or the step is refused before the
    /// word is read. The same list feeds the suggestions.
    /// </summary>
    private static readonly string[] Words = ["id", "in", "when", "until", "checkPoint", "parameter", "tells", "says", "at", "hole", "hand", "keepOff", "bright", "free", "node", "board"];

    public override string Name => "tutorials";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        var steps = new List<TutorialStepInfo>();
        foreach (var entry in value.Elements)
        {
            // LastOrDefault gives null for the first step, which therefore has to name its screen.
            var step = ReadStep(entry, name, steps.LastOrDefault(), draft);
            steps.Add(steps.Exists(earlier => earlier.Id == step.Id) ? throw entry.Mistake($"The tutorial has a step \"{step.Id}\" already. Give this one another id.") : step);
        }

        draft.Add<TutorialsDatabase>(place, name, new TutorialData { Id = name, TutorialSteps = steps });
    }

    private static TutorialStepInfo ReadStep(DataNode entry, string tutorial, TutorialStepInfo? before, ContentDraft draft)
    {
        if (entry.Without(Words).Fields.Select(field => field.Name).FirstOrDefault() is { } unknown)
        {
            throw unknown.Mistake($"A step has no \"{unknown.Text}\". {RecordBinder.Suggest(unknown.Text, Words)}");
        }

        var id = entry.Field("id")?.Text ?? throw entry.Mistake("The step needs an id.");
        // If a step has both, "tells" wins over "says". The type goes by the first match: a board
        // comes before a hole, and a hole with lines of either kind makes MiniDialogAndForcedFlow.
        // Without board, hole and lines the step is HardCoded.
        var (lines, hole, board) = (entry.Field("tells") ?? entry.Field("says"), entry.Field("hole"), entry.Field("board"));
        var type = board != null ? TutorialStepType.BattleForcedFlow
            : hole != null ? lines != null ? TutorialStepType.MiniDialogAndForcedFlow : TutorialStepType.ForcedFlow
            : entry.Field("tells") != null ? TutorialStepType.Dialog
            : lines != null ? TutorialStepType.MiniDialog
            : TutorialStepType.HardCoded;
        // Whatever text stands here makes the step a check point; "onEntering" also sets
        // ActivateOnEnterView.
        var checkPoint = entry.Field("checkPoint")?.Text;
        var step = new TutorialStepInfo
        {
            Id = id,
            StepType = type,
            StepView = entry.Field("in") is { } view ? Read<TutorialView>(view) : before?.StepView ?? throw entry.Mistake("The first step says \"in\" which screen it is."),
            ActivationTrigger = ReadActivation(entry.Field("when")),
            EndTrigger = ReadEnd(entry.Field("until"), type),
            CheckPointInfo = new() { IsCheckPoint = checkPoint != null, ActivateOnEnterView = checkPoint == "onEntering" },
            MiscParameter = entry.Field("parameter")?.Text ?? "",
        };
        if (lines != null || board != null)
        {
            // A board without lines gets dialogue info as well, with an empty id. Otherwise the
            // dialogue is named after tutorial and step, such as "intro_swap" for step "swap" of
            // "intro".
            step.DialogInfo = PlaceDialogue(lines == null ? "" : DialogueSection.Add(lines, $"{tutorial}_{id}", lines, draft), entry.Field("at"));
        }

        if (hole != null)
        {
            // Must come first, as it creates the ArrowInfo and ForcedFlowInfo that the lines below
            // change.
            AddHole(step, hole, entry.Field("node"));
            var isFree = entry.Field("free") is { } free && Read<bool>(free);
            var isBright = entry.Field("bright") is { } bright && Read<bool>(bright);
            // A "hand" that is written at all must be "late" and stand in a bright step;
            // everything else throws, so isLate is false just when the word is missing.
            var isLate = entry.Field("hand") is { } hand && (hand.Text == "late" && isBright ? true
                : throw hand.Mistake("The hand comes at once by itself. Write \"late\" in a step that is bright, or leave it out."));
            step.ArrowInfo!.VisibleArrow = !isFree && !isLate;
            // Without "keepOff" the arrow keeps the offset from AddHole, half the height of the
            // hole.
            step.ArrowInfo.ArrowOffsetY = entry.Field("keepOff") is { } height ? Read<int>(height) : step.ArrowInfo.ArrowOffsetY;
            // "bright" takes away the darkness alone; "free" also hides the arrow and the pressed
            // state.
            step.ForcedFlowInfo!.VisibleDarkHole = !isFree && !isBright;
            step.ForcedFlowInfo.DisplayPressedDownState = !isFree;
        }

        step.BattleForcedFlowInfo = board == null ? null : new() { TutorialTiles = ReadBoard(board) };
        return step;
    }

    private static T Read<T>(DataNode value) => (T)RecordBinder.Value(value, typeof(T))!;

    /// <summary>
    /// Without "when" a step follows the end of the previous one. A second element names the view
    /// for the trigger; an empty list or a third element is a mistake.
    /// </summary>
    private static TutorialStepActivationTrigger ReadActivation(DataNode? when) => when?.Elements.ToList() switch
    {
        null => new() { Type = TutorialActivationTriggerType.PreviousStepEnd },
        [var type] => new() { Type = Read<TutorialActivationTriggerType>(type) },
        [var type, var view] => new() { Type = Read<TutorialActivationTriggerType>(type), ViewTrigger = Read<TutorialView>(view) },
        _ => throw when.Mistake("Here belongs a trigger, such as \"AnimationDone\" or \"[EnterView, Home]\"."),
    };

    /// <summary>
    /// Without "until" the step's type decides, and most types end by a click on a button. The arm
    /// for Delay must stand before the general one for two elements, which would otherwise take
    /// long delays too: [Delay, 12] is refused, while [Delay, 1.5] fails the guard, falls through
    /// and keeps "1.5" as its text parameter.
    /// </summary>
    private static TutorialStepEndTrigger ReadEnd(DataNode? until, TutorialStepType shown) => (until?.Elements.ToList(), shown) switch
    {
        (null, TutorialStepType.HardCoded) => new() { Type = TutorialEndTriggerType.Activate },
        (null, TutorialStepType.BattleForcedFlow) => new() { Type = TutorialEndTriggerType.GridAction },
        (null, _) => new() { Type = TutorialEndTriggerType.ClickButton },
        ([var type], _) => new() { Type = Read<TutorialEndTriggerType>(type) },
        ([{ Text: nameof(TutorialEndTriggerType.Delay) }, var seconds], _) when Read<double>(seconds) > LongestDelay => throw seconds.Mistake($"Nobody waits for {seconds.Text} seconds. Write {LongestDelay} or less."),
        ([var type, var parameter], _) => new() { Type = Read<TutorialEndTriggerType>(type), Parameter = parameter.Text },
        _ => throw until!.Mistake("Here belongs a trigger, such as \"HardCoded\" or \"[Delay, 1.5]\"."),
    };

    /// <summary>
    /// Without a height the bubble sits at offset 0. Both limits are allowed, so 1024 passes and
    /// 1025 is a mistake.
    /// </summary>
    private static TutorialDialogInfo PlaceDialogue(string dialogue, DataNode? height) => new()
    {
        DialogId = dialogue,
        MiniDialogOffsetY = height == null ? 0 : Read<int>(height) is >= -HalfHeight and <= HalfHeight and var y ? y
            : throw height.Mistake($"The bubble lies outside of the screen, which reaches from -{HalfHeight} to {HalfHeight}. Move it."),
        MiniDialogAnchorMinX = Middle,
        MiniDialogAnchorMinY = Middle,
        MiniDialogAnchorMaxX = Middle,
        MiniDialogAnchorMaxY = Middle,
    };

    private static void AddHole(TutorialStepInfo step, DataNode hole, DataNode? node)
    {
        // The pattern demands exactly four numbers, so a shorter or longer list is refused.
        if (Read<List<int>>(hole) is not [var x, var y, var width, var height])
        {
            throw hole.Mistake("A hole is written as [x, y, width, height].");
        }

        // Looks at the shorter side: 20 by 300 passes, 19 by 300 doesn't. Zero and negative sizes
        // are caught here too.
        if (Math.Min(width, height) < SmallestHole)
        {
            throw hole.Mistake($"Nobody can tap into a hole of {width} by {height} units. Make it larger.");
        }

        if (width > 2 * HalfWidth || height > 2 * HalfHeight)
        {
            throw hole.Mistake($"A hole of {width} by {height} units is larger than the screen. Make it smaller.");
        }

        // Checks the offset and not the edges, so a hole at x = 576 may reach over the side of the
        // screen.
        if (Math.Abs(x) > HalfWidth || Math.Abs(y) > HalfHeight)
        {
            throw hole.Mistake($"The hole lies outside of the screen, which reaches from -{HalfWidth} to {HalfWidth} and from -{HalfHeight} to {HalfHeight}. Move it.");
        }

        // Half the size of the hole, rounded down by integer division: a hole of 101 by 60 gives
        // 50 and 30.
        step.ArrowInfo = new() { VisibleArrow = true, ArrowOffsetX = width / 2, ArrowOffsetY = height / 2 };
        // Nodes are counted from 1 in the files and from 0 here, so node 3 becomes index 2; -1
        // stands for no node.
        step.ForcedFlowInfo = new()
        {
            DarkHoleOffsetX = x,
            DarkHoleOffsetY = y,
            DarkHoleWidth = width,
            DarkHoleHeight = height,
            DarkHoleAnchorMinX = Middle,
            DarkHoleAnchorMinY = Middle,
            DarkHoleAnchorMaxX = Middle,
            DarkHoleAnchorMaxY = Middle,
            ExplorationNodeIndex = node == null ? -1 : Read<int>(node) - 1,
        };
    }

    private static List<TutorialTileType> ReadBoard(DataNode board)
    {
        var rows = Read<List<string>>(board);
        // An empty entry in the list comes as null, which the comparison counts as a wrong length.
        if (rows.Count != BattleSystem.GridHeight || rows.Exists(row => row?.Length != BattleSystem.GridWidth))
        {
            throw board.Mistake($"A board has {BattleSystem.GridHeight} rows of {BattleSystem.GridWidth} signs.");
        }

        // A board with a "!" skips this check and the next. Otherwise at least one swap must bring
        // a gem into a line of three open cells, whatever their letters.
        if (!rows.Exists(static row => row.Contains(Pointed)) && !FindMoves(rows).Any())
        {
            throw board.Mistake("No gem can be moved into a match here: that takes three cells in a line, and one beside them.");
        }

        // One swap within a single letter is enough; others may cross from one letter to another.
        if (!rows.Exists(static row => row.Contains(Pointed)) && !FindMoves(rows).Any(move => SignAt(move.From) == SignAt(move.To)))
        {
            throw board.Mistake("The two gems to swap don't share a frame. Give both the same letter.");
        }

        // The tiles come out row by row from the top, each row from the left. A letter marks an
        // opening, and its neighbours choose the piece: alone in a dark row, "aa" gives EndLeft
        // and EndRight. The middle of "aaa" would end above and below but on neither side, for
        // which Frame returns null; "aab" gives EndLeft, EndRight and Hole instead.
        return [.. rows.SelectMany((row, y) => row.Select((sign, x) => sign switch
        {
            Dark => Full,
            Pointed => HoleArrow,
            _ => Frame(Ends(x - 1, y, sign), Ends(x + 1, y, sign), Ends(x, y - 1, sign), Ends(x, y + 1, sign))
                ?? throw board.Mistake("No piece frames the middle of an opening that is one cell wide and longer than two. Give it two letters."),
        }))];

        char SignAt((int X, int Y) cell) => rows[cell.Y][cell.X];
        // Beyond the edge of the board the result is null or the zero character, which differ from
        // the sign, so an opening ends there as well.
        bool Ends(int x, int y, char sign) => rows.ElementAtOrDefault(y)?.ElementAtOrDefault(x) != sign;
    }

    /// <summary>The swaps by which a gem of the opening comes into a line of three there.</summary>
    private static IEnumerable<((int X, int Y) From, (int X, int Y) To)> FindMoves(List<string> rows)
    {
        // Each open cell starts a line to the right and one downwards, which finds every line once
        // from its left or upper end. An open cell outside of the line but directly beside one of
        // its cells makes a swap: with (0,0), (1,0), (2,0) and (1,1) open, the gem goes from (1,1)
        // to (1,0). A cell that prolongs the line, such as (3,0), counts too.
        var open = rows.SelectMany(static (row, y) => row.Select((sign, x) => (Sign: sign, Cell: (X: x, Y: y)))).Where(static cell => cell.Sign != Dark).Select(static cell => cell.Cell).ToHashSet();
        return
            from start in open
            from way in new[] { (X: 1, Y: 0), (X: 0, Y: 1) }
            let line = new[] { start, (X: start.X + way.X, Y: start.Y + way.Y), (X: start.X + (2 * way.X), Y: start.Y + (2 * way.Y)) }
            where line.All(open.Contains)
            from cell in open.Except(line)
            from target in line
            where Math.Abs(cell.X - target.X) + Math.Abs(cell.Y - target.Y) == 1
            select (cell, target);
    }

    /// <summary>The piece of a cell, by the sides on which its opening ends.</summary>
    private static TutorialTileType? Frame(bool left, bool right, bool top, bool bottom) => (left, right, top, bottom) switch
    {
        (true, true, true, true) => Hole,
        (true, false, true, true) => EndLeft,
        (false, true, true, true) => EndRight,
        (true, true, true, false) => EndTop,
        (true, true, false, true) => EndBottom,
        (true, false, true, false) => CornerTopLeft,
        (false, true, true, false) => CornerTopRight,
        (true, false, false, true) => CornerBottomLeft,
        (false, true, false, true) => CornerBottomRight,
        (true, false, false, false) => FlatLeft,
        (false, true, false, false) => FlatRight,
        (false, false, true, false) => FlatTop,
        (false, false, false, true) => FlatBottom,
        (false, false, false, false) => TutorialTileType.Middle,
        _ => null,
    };
}
