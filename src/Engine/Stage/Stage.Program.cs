namespace Kelvar.Engine;

public sealed partial class Stage
{
    /// <summary>The program's window gained (true) or lost (false) the input focus.</summary>
    public event Action<bool>? FocusChanged;

    /// <summary>The program went out of sight (true) or came back (false).</summary>
    public event Action<bool>? PauseChanged;

    public event Action? Quitting;

    /// <summary>Frames a second that the host aims at; 0 for as many as the screen shows.</summary>
    public int TargetFrameRate { get; set; }

    /// <summary>The most pixels across that the host draws before it stretches the picture to the window; none for no limit.</summary>
    public int? MaxRenderWidth { get; set; }

    /// <summary>The host ends the program after the running frame.</summary>
    public bool HasQuit { get; private set; }

    /// <summary>Called by the host.</summary>
    public void ChangeFocus(bool focused) => Try(() => FocusChanged?.Invoke(focused), "A listener of the focus");

    /// <summary>Called by the host.</summary>
    public void ChangePause(bool paused) => Try(() => PauseChanged?.Invoke(paused), "A listener of the pause");

    /// <summary>Ends the program. The host calls it too, when the player closes the window.</summary>
    public void Quit()
    {
        if (!HasQuit)
        {
            HasQuit = true;
            Try(Quitting, "A listener of the end");
        }
    }
}
