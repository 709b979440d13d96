using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>The content that lies beside the program.</summary>
internal static class ShippedContent
{
    /// <summary>
    /// Names a damaged bundle and ends the start. The game cannot get it anew, and may lack in it what it would need to say so.
    /// </summary>
    public static void Check()
    {
        var bundles = Directory.EnumerateFiles(Device.ContentPath, "*", SearchOption.AllDirectories).Where(static file => Path.GetExtension(file) is "" or ".bundle");
        foreach (var bundle in bundles)
        {
            BundleFile.Open(bundle).Dispose();
        }
    }
}
