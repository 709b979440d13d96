namespace Kelvar;

/// <summary>Turns the addresses of pictures that live events carry into paths on the content server.</summary>
public static class MultiImagePath
{
    private const string PrefixToRemove = "/zazavadad";

    /// <summary>Empty unless each of the two addresses points into the folder of its texture format.</summary>
    public static string GetImagePathByPlatform(Uri? etcPath, Uri? pvrtcPath) =>
        Mentions(etcPath, "etc") && Mentions(pvrtcPath, "pvrtc") ? GetImagePath(etcPath) : "";

    public static string GetImagePath(Uri? imagePath)
    {
        var path = imagePath?.LocalPath ?? "";
        return path.StartsWith(PrefixToRemove, StringComparison.Ordinal) ? path[PrefixToRemove.Length..] : path;
    }

    private static bool Mentions(Uri? address, string format) => address?.LocalPath.Contains(format, StringComparison.OrdinalIgnoreCase) == true;
}
