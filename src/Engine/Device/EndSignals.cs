using System.Runtime.InteropServices;

namespace Kelvar.Engine;

/// <summary>
/// Hears when a terminal or the system wants the program to end: by Ctrl+C, with the desktop's session, or because the terminal was closed.
/// The program decides when it goes.
/// </summary>
public sealed class EndSignals : IDisposable
{
    private readonly Action _told;
    private readonly PosixSignalRegistration[] _registrations;

    /// <param name="told">Comes on another thread.</param>
    public EndSignals(Action told)
    {
        _told = told;
        _registrations = [.. new[] { PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP }.Select(signal => PosixSignalRegistration.Create(signal, Take))];
    }

    public void Dispose() => Array.ForEach(_registrations, static registration => registration.Dispose());

    private void Take(PosixSignalContext signal)
    {
        signal.Cancel = true;
        if (signal.Signal == PosixSignal.SIGHUP)
        {
            // The terminal has gone, and whoever still wrote to it would fail.
            Console.SetOut(TextWriter.Null);
            Console.SetError(TextWriter.Null);
        }

        _told();
    }
}
