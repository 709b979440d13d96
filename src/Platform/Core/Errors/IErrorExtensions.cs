/*
 * Builds codes and identifiers from an error and searches its causes. All of it rests on Chain,
 * which yields the error itself first and then each InnerError down to the last. Prefix and module
 * come from the outermost error alone; causes add only their reasons.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace OmbrelNet.Framework;

/// <summary>Short codes and readable names of errors, such as "O3-7", and the search through their causes.</summary>
public static class IErrorExtensions
{
    /// <param name="hierarchical">Adds the reasons of the errors inside.</param>
    public static string GetErrorCode(this IError error, bool hierarchical) =>
        $"{error.Prefix.Code}{error.ModuleErrorCode}-{Join('-', error, hierarchical, ScopedCode)}";

    public static string GetHierarchicalErrorCode(this IError error) => error.GetErrorCode(hierarchical: true);

    /// <summary>
    /// Builds the same form from bare numbers, for use without an error at hand: 'O', 3 and 7 give
    /// "O3-7".
    /// </summary>
    public static string GetErrorCode(char prefix, ushort moduleErrorCode, ushort scopedErrorCode) =>
        $"{prefix}{moduleErrorCode}-{scopedErrorCode}";

    /// <summary>
    /// The reasons are joined by their names: outer reason A with inner reason B gives
    /// "Prefix_Class_A_B", where Class is the runtime type of the outer error.
    /// </summary>
    public static string GetIdentifier(this IError error, bool hierarchical) =>
        GetIdentifier(error.Prefix.Name, error.GetType().Name, Join('_', error, hierarchical, inner => $"{inner.Reason}"));

    public static string GetHierarchicalIdentifier(this IError error) => error.GetIdentifier(hierarchical: true);

    public static string GetIdentifier(string prefix, string className, string enumName) => $"{prefix}_{className}_{enumName}";

    /// <summary>The error at the bottom, which led to all the others.</summary>
    public static IError GetBaseError(this IError error) => Chain(error).Last();

    /// <summary>
    /// The error itself is tried before its causes, so the outermost match wins. Derived types and
    /// interfaces match as well.
    /// </summary>
    public static bool TryGetError(this IError error, Type specificErrorType, [NotNullWhen(true)] out IError? found)
    {
        ArgumentNullException.ThrowIfNull(specificErrorType, "specificError");
        found = Chain(error).FirstOrDefault(specificErrorType.IsInstanceOfType);
        return found is not null;
    }

    public static bool TryGetError<TError>(this IError error, [NotNullWhen(true)] out TError? found)
        where TError : class, IError
    {
        found = Chain(error).OfType<TError>().FirstOrDefault();
        return found is not null;
    }

    /// <summary>
    /// Taking one link leaves only the outer error. With reasons 7 outside and 2 inside, the code
    /// is "O3-7" or, with the causes, "O3-7-2".
    /// </summary>
    private static string Join(char separator, IError error, bool hierarchical, Func<IError, string> part) =>
        string.Join(separator, Chain(error).Take(hierarchical ? int.MaxValue : 1).Select(part));

    /// <summary>
    /// Reasons must have values from 0 to 65535: any other, such as -1, throws an
    /// OverflowException, also while an error is being written as text.
    /// </summary>
    private static string ScopedCode(IError error) =>
        Convert.ToUInt16(error.Reason, CultureInfo.InvariantCulture).ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Runs lazily, so a search stops at its first match. A null error yields nothing: TryGetError
    /// then returns false, and GetBaseError throws.
    /// </summary>
    private static IEnumerable<IError> Chain(IError error)
    {
        for (var link = error; link is not null; link = link.InnerError)
        {
            yield return link;
        }
    }
}
