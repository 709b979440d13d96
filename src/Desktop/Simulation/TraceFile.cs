/*
 * Opens a trace for writing, replacing a file already there, and rewords failures of the path as a
 * UserErrorException; the caller disposes the writer.
 */
using Kelvar.Engine;

namespace Kelvar.Desktop.Simulation;

/// <summary>The file that a trace goes to.</summary>
internal static class TraceFile
{
    public static StreamWriter Create(string path)
    {
        try
        {
            return new StreamWriter(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            throw new UserErrorException($"The trace cannot be written to {path}: {error.Message}", error);
        }
    }
}
