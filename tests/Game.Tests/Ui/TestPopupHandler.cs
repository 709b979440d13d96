/*
 * Gives navigation tests a popup whose title, back behaviour and failure on showing are set from
 * outside and which counts how often it was closed; a subclass does without the blur.
 */
using Zodireru.Navigation;

namespace Kelvar.Game.Tests.Ui;

/// <summary>A popup whose every trait can be set.</summary>
public class TestPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string Name { get; set; } = "";

    public bool MayBackOut { get; set; } = true;

    public bool BreaksDown { get; set; }

    public int TimesClosed { get; private set; }

    public override bool CanBackOut => MayBackOut;

    public override void OnShow()
    {
        // Throws before the title and the close button are shown.
        if (BreaksDown)
        {
            throw new InvalidOperationException("broken");
        }

        PopupView.Title.Show(Name);
        PopupView.Close.Show();
    }

    public override void OnClose() => TimesClosed++;
}

/// <summary>The same over a clear screen.</summary>
public sealed class ClearTestPopupHandler : TestPopupHandler
{
    public override bool CanDisplayBlur() => false;
}
