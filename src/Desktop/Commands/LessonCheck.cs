/*
 * Compares the tutorials of the draft with what the game's constants, screens and texts expect of
 * them. FindMistakes sets up one query for each kind of mistake and joins them, and LessonPlaces
 * does the geometry of holes and buttons. What is judged comes from the parsed tables; the text of
 * tutorials.yaml serves just to find the line that a message points to.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Data.Checks;
using Kelvar.Data;

namespace Kelvar.Desktop.Commands;

/// <summary>The tutorials and steps that the game itself waits for exist: without them a newcomer would wait for ever. And he is shown what to tap.</summary>
internal sealed partial class LessonCheck : IContentCheck
{
    /// <summary>Those on the way to the first tutorial, which are only counted, and what can be shown in the care of a dragon but is found without it.</summary>
    private static readonly string[] MayBeMissing =
    [
        TutorialsModel.TutorialStepLegalGateAccepted, TutorialsModel.TutorialStepLoginPrompt, TutorialsModel.TutorialStepPushNotifications,
        TutorialsModel.TutorialStepSelectDragon1, TutorialsModel.TutorialStepTapExitNurture2, TutorialsModel.TutorialStepTapExitNurture3,
    ];

    /// <summary>Of a bubble, in stage units.</summary>
    private const int HalfHeight = 112;

    public string What => "steps of the tutorials";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        var tutorials = folder.Draft.Content.Tutorials.GetTable<TutorialData>();
        // The ids of steps and of tutorials go into one list, because the constants below are
        // compared with both kinds alike.
        var written = tutorials.SelectMany(tutorial => tutorial.TutorialSteps!.Select(step => step.Id).Append(tutorial.Id));
        // IsLiteral picks the constants and leaves out static readonly fields. The cast means that
        // each public constant of TutorialsModel has to be a string: one of another type would end
        // the check with an exception.
        var missing = typeof(TutorialsModel).GetFields(BindingFlags.Public | BindingFlags.Static)
            .Where(field => field.IsLiteral)
            .Select(field => (string)field.GetRawConstantValue()!)
            .Except([.. written, .. MayBeMissing])
            .Select(missing => $"{folder.Path}/data/tutorials.yaml(1): The game waits for \"{missing}\". Keep its name, or change it in TutorialsModel too.");
        var file = Path.Combine(folder.Path, "data/tutorials.yaml");
        var text = File.Exists(file) ? File.ReadAllText(file) : "";
        // Takes steps whose hole lies at a fixed place, with a node index below zero, and compares
        // heights alone. Half the bubble and half the hole must fit between their middles: with a
        // hole 100 high that is 112 + 50 = 162, so a bubble 150 away is reported and one 162 away
        // is not.
        var hidden =
            from step in tutorials.SelectMany(static tutorial => tutorial.TutorialSteps!)
            where step is { StepType: TutorialStepType.MiniDialogAndForcedFlow, ForcedFlowInfo.ExplorationNodeIndex: < 0, DialogInfo: not null }
            let hole = step.ForcedFlowInfo!
            let middle = step.DialogInfo!.MiniDialogOffsetY
            where Math.Abs(middle - hole.DarkHoleOffsetY) < HalfHeight + (hole.DarkHoleHeight / 2)
            select $"{file}({Lines.Find(text, $"{{id: {step.Id},")}): The bubble of {step.Id} lies on what is to be tapped. Move its \"at\" from {middle} up or down.";
        // A hole is reported if it is less than half as wide or less than half as high as the
        // button it lies on. For a button 200 wide, a hole of 90 is too narrow and one of 100
        // passes.
        var narrow =
            from shown in LessonPlaces.FindNarrow(tutorials.SelectMany(static tutorial => tutorial.TutorialSteps!))
            let hole = shown.Step.ForcedFlowInfo!
            select $"{file}({Lines.Find(text, $"{{id: {shown.Step.Id},")}): The hole of {shown.Step.Id} is {hole.DarkHoleWidth} by {hole.DarkHoleHeight}, and its button {shown.Button.X:0} by {shown.Button.Y:0}. Check its size.";
        // Zip with the same list moved on by one pairs each step with the one before it in the
        // same tutorial, so a tutorial of one step has no pairs. Equal holes on different views
        // are fine, since other things lie there.
        var repeated =
            from tutorial in tutorials
            from pair in tutorial.TutorialSteps!.Zip(tutorial.TutorialSteps!.Skip(1), static (before, step) => (Before: before, Step: step))
            where pair.Before.StepView == pair.Step.StepView && HoleOf(pair.Step) is { } hole && hole == HoleOf(pair.Before)
            select $"{file}({Lines.Find(text, $"{{id: {pair.Step.Id},")}): The hole of {pair.Step.Id} is that of {pair.Before.Id}, which has just been tapped. Was it copied? Write where its own button is.";
        // The mirrored holes are looked up by their numbers in the text and not by the step's id,
        // so the message points at the first line with that hole.
        return missing.Concat(hidden).Concat(narrow).Concat(repeated).Concat(FindUnsaid(folder)).Concat(
            from mirrored in LessonPlaces.FindMirrored(tutorials.SelectMany(static tutorial => tutorial.TutorialSteps!))
            let hole = mirrored.Step.ForcedFlowInfo!
            let line = Lines.Find(text, $"hole: [{hole.DarkHoleOffsetX}, {hole.DarkHoleOffsetY}, ")
            select $"{file}({line}): The hole of {mirrored.Step.Id} lies on no button, and there is one at [{mirrored.Meant.X}, {mirrored.Meant.Y}]. Check its signs.");
    }

    /// <summary>
    /// A tuple, so that two holes are equal when all five numbers are. The node is one of them,
    /// because steps that point at different nodes may have the same offsets.
    /// </summary>
    private static (int X, int Y, int Width, int Height, int Node)? HoleOf(TutorialStepInfo step) => step.ForcedFlowInfo is { } hole
        ? (hole.DarkHoleOffsetX, hole.DarkHoleOffsetY, hole.DarkHoleWidth, hole.DarkHoleHeight, hole.ExplorationNodeIndex)
        : null;

    /// <summary>Texts of steps and conversations that aren't there.</summary>
    private static IEnumerable<string> FindUnsaid(CheckedFolder folder)
    {
        // Ids are put in lower case and the name in the key is taken as it is, so a key has to be
        // written in lower case to be found. From "dial_r1c1n1_before_dial_2_worried" the name is
        // "r1c1n1_before_dial".
        var known = folder.Draft.Content.Dialogues.GetTable<DialogueData>().Select(static dialogue => dialogue.Id!.ToLowerInvariant()).ToHashSet();
        var unsaid =
            from file in folder.FilesOf<TextKind>()
            where TextCheck.LanguageOf(file) == TextCheck.Original
            from key in TextCheck.Read(file).Keys
            let line = Line().Match(key)
            where line.Success && !known.Contains(line.Groups[1].Value)
            select (File: file, Key: key, Name: line.Groups[1].Value);
        // One message for each conversation, at the first of its keys, however many lines it had.
        return unsaid.DistinctBy(static text => text.Name).Select(static text =>
            $"{text.File.Path}({Lines.Find(text.File.Text, $"\"{text.Key}\":")}): Nobody says \"{text.Key}\". Was its step or conversation removed or renamed? Bring it back, or remove the text too.");
    }

    /// <summary>The key of one line, such as "dial_r1c1n1_before_dial_2_worried".</summary>
    [GeneratedRegex(@"^dial_(.+)_\d+(_[a-z]+)?$")]
    private static partial Regex Line();
}
