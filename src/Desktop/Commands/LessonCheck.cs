using System.Reflection;
using Kelvar.ContentBuilder.Data.Checks;
using Kelvar.Data;

namespace Kelvar.Desktop.Commands;

/// <summary>The tutorials and steps that the game itself waits for exist: without them a newcomer would wait for ever. And he is shown what to tap.</summary>
internal sealed class LessonCheck : IContentCheck
{
    /// <summary>Those on the way to the first tutorial, which are only counted, and a third way out of the care that no tutorial needs to have.</summary>
    private static readonly string[] MayBeMissing =
    [
        TutorialsModel.TutorialStepLegalGateAccepted, TutorialsModel.TutorialStepLoginPrompt, TutorialsModel.TutorialStepPushNotifications,
        TutorialsModel.TutorialStepTapExitNurture3,
    ];

    public string What => "steps of the tutorials";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        var tutorials = folder.Draft.Content.Tutorials.GetTable<TutorialData>();
        var written = tutorials.SelectMany(tutorial => tutorial.TutorialSteps!.Select(step => step.Id).Append(tutorial.Id));
        var missing = typeof(TutorialsModel).GetFields(BindingFlags.Public | BindingFlags.Static)
            .Where(field => field.IsLiteral)
            .Select(field => (string)field.GetRawConstantValue()!)
            .Except([.. written, .. MayBeMissing])
            .Select(missing => $"{folder.Path}/data/tutorials.yaml(1): The game waits for \"{missing}\". Keep its name, or change it in TutorialsModel too.");
        var file = Path.Combine(folder.Path, "data/tutorials.yaml");
        var text = File.Exists(file) ? File.ReadAllText(file) : "";
        return missing.Concat(
            from mirrored in LessonPlaces.FindMirrored(tutorials.SelectMany(static tutorial => tutorial.TutorialSteps!))
            let hole = mirrored.Step.ForcedFlowInfo!
            let line = Lines.Find(text, $"hole: [{hole.DarkHoleOffsetX}, {hole.DarkHoleOffsetY}, ")
            select $"{file}({line}): The hole of {mirrored.Step.Id} lies on no button, and there is one at [{mirrored.Meant.X}, {mirrored.Meant.Y}]. Check its signs.");
    }
}
