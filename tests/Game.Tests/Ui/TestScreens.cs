using System.Collections;
using Kelvar.Engine;
using Zodireru.Navigation;

namespace Kelvar.Game.Tests.Ui;

/// <summary>A screen that writes down what the manager does with it, and can take its time to enter.</summary>
public abstract class TestScreen : NavigationView
{
    public static readonly List<string> Story = [];

    public static int FramesToEnter { get; set; }

    public override IEnumerator OnResolveView() => Note("resolve");

    public override IEnumerator OnEnterView()
    {
        for (var i = 0; i < FramesToEnter; i++)
        {
            yield return null;
        }

        yield return Note("enter");
    }

    public override IEnumerator OnLoseFocus() => Note("lose");

    public override IEnumerator OnGainFocus() => Note("gain");

    public override IEnumerator OnLeaveView() => Note("leave");

    public override void OnTopView() => Story.Add($"{Name} top");

    /// <summary>Yields an engine object, which must not end the operation around it.</summary>
    private IEnumerator Note(string what)
    {
        Story.Add($"{Name} {what}");
        yield return this;
    }

    private string Name => GetType().Name[..1];
}

public sealed class ATestView : TestScreen;

public sealed class BTestView : TestScreen;

public sealed class CTestView : TestScreen;

public sealed class DTestView : TestScreen;

/// <summary>Covers only a part of the screen.</summary>
public sealed class SmallTestView : TestScreen
{
    public override bool FullyOccludes => false;
}

/// <summary>A view without a template.</summary>
public sealed class LostTestView : TestScreen;

/// <summary>Lets nobody go without an answer.</summary>
public sealed class AskingTestView : NavigationView
{
    public static Question? Asked { get; private set; }

    public override Question AskToLeave() => Asked = new();
}
