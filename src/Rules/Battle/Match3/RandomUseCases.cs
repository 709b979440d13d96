/*
 * Keeps a stack trace with each recorded sample and turns them into text only when Describe is
 * called; the list grows with each draw until Clear.
 */
using System.Diagnostics;

namespace Ombrel.Match3Engine;

/// <summary>The recorded draws of a generator, each with the code that asked for it.</summary>
internal sealed class RandomUseCases
{
    /// <summary>
    /// Skips Add and InternalSample, as long as neither is inlined. For RandomElement the four
    /// frames shown are then Sample, Next, RandomElement and its caller.
    /// </summary>
    private const int FirstFrameShown = 2;
    private const int FramesShown = 4;

    private readonly List<(StackTrace StackTrace, int Sample)> _cases = [];

    public void Add(int sample) => _cases.Add((new StackTrace(fNeedFileInfo: true), sample));

    public void Clear() => _cases.Clear();

    public List<string> Describe()
    {
        var lines = new List<string> { $"Total use count: {_cases.Count}\n" };
        for (var i = 0; i < _cases.Count; i++)
        {
            lines.Add($"#{i + 1} - Sample: [{_cases[i].Sample}]\n{DescribeCallers(_cases[i].StackTrace)}");
        }

        return lines;
    }

    private static string DescribeCallers(StackTrace trace) =>
        string.Concat(trace.GetFrames().Skip(FirstFrameShown).Take(FramesShown).Select(frame =>
            $"{Path.GetFileName(frame.GetFileName())}::{frame.GetMethod()?.Name}(), ln{frame.GetFileLineNumber()}\n"));
}
