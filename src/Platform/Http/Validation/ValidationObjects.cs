using Ombrel.Pirro.Serialization;

namespace OmbrelNet.Framework;

/// <summary>Checks of texts that several records share.</summary>
public static class ValidationObjects
{
    /// <summary>The key of a game or an environment: a small letter, then small letters and digits.</summary>
    public static readonly Func<string?, bool> Predicate0 = ValidationHelper.CreatePredicate(@"^[a-z][a-z0-9]*\z", optional: false);
}
