using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The frame around what a lesson speaks of, where the player is free to do something else meanwhile.</summary>
public sealed partial class LessonRim : Component
{
    [Authored] private string _step = "";
    [Authored] private GameObject _rim;

    protected override void OnFrame() =>
        _rim.Active = ApplicationFacade.GetModel<TutorialsModel>() is var tutorials && tutorials.CanEndCurrentTutorialStep() && tutorials.GetCurrentTutorialStep()?.Id == _step;
}
