using System.Globalization;
using Ombrel.Pirro.Serialization;

namespace OmbrelNet.Framework;

/// <summary>Checks of texts that several records share.</summary>
public static class ValidationObjects
{
    /// <summary>The key of a game or an environment: a small letter, then small letters and digits.</summary>
    public static readonly Func<string?, bool> Predicate0 = ValidationHelper.CreatePredicate(@"^[a-z][a-z0-9]*\z", optional: false);
}

/// <summary>Checks of the framework's own records.</summary>
public static class ValidatorHelper
{
    public const string AccountKind = "acc";

    public static void IsKindValid(PirroKind? kind)
    {
        var fault = kind == null ? "Kind was null."
            : kind.Value != AccountKind ? $"Kind value \"{kind.Value}\" is not in the list of known kinds"
            : !long.TryParse(kind.Id, NumberStyles.None, CultureInfo.InvariantCulture, out _) ? "Kind Id needs to be an accountId."
            : null;
        if (fault != null)
        {
            throw new InvalidDataException(fault);
        }
    }
}
