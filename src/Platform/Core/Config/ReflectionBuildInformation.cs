/*
 * Gives the first three parts of the library's file version, or an empty text if the library
 * carries none.
 */
using System.Reflection;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Reads the version of the framework from its own library.</summary>
[Service(typeof(IReflectionBuildInformation))]
public sealed class ReflectionBuildInformation : IReflectionBuildInformation
{
    private const int Parts = 3;

    public string FrameworkVersion { get; } = Shorten(
        typeof(ReflectionBuildInformation).Assembly.GetCustomAttribute<AssemblyFileVersionAttribute>()?.Version ?? "");

    public static string Shorten(string version) => string.Join('.', version.Split('.').Take(Parts));
}
