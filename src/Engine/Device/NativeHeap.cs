using System.Runtime.InteropServices;

namespace Kelvar.Engine;

/// <summary>The memory in which the drawing library keeps its pixels.</summary>
internal static unsafe class NativeHeap
{
    private static readonly nint Trim = NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "malloc_trim", out var function) ? function : 0;

    /// <summary>Hands what is free back to the system. Linux would keep all that each thread has ever needed at once; others do this by themselves.</summary>
    public static void Shrink()
    {
        if (Trim != 0)
        {
            ((delegate* unmanaged<nuint, int>)Trim)(0);
        }
    }
}
