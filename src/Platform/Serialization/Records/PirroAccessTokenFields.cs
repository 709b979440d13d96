/*
 * Carries the claims of an access token as an immutable schema record. The constructor is the one
 * place where values enter: it checks both keys through CheckKey, refuses a negative account id
 * and missing claim collections, and then stores everything. The marked properties give each value
 * its id and short key on the wire. Equality and hash code are written by hand over the same
 * parts, sharing GetScalars for the plain values and EqualityHelper for the three claim
 * collections.
 */
using Ombrel.Pirro.Serialization;

namespace OmbrelNet.Framework;

/// <summary>What a token claims: for which game and account it stands, and how long. Times are milliseconds since 1970.</summary>
[PirroType(50, "PirroAccessTokenFields")]
public sealed record PirroAccessTokenFields
{
    private const int LongestKey = 10;

    /// <summary>
    /// The parameters must stay in the order of the field ids, 0 to 6 and then 10 to 12. The
    /// collections are kept by reference, so they must not change while the record serves as a key
    /// in a hash table.
    /// </summary>
    public PirroAccessTokenFields(
        string gameKey,
        string environmentKey,
        long accountId,
        Guid sessionId,
        long generationTimeMillis,
        long refreshTimeMillis,
        long expirationTimeMillis,
        IReadOnlySet<string> booleanClaims,
        IReadOnlyDictionary<string, long> longIntegerClaims,
        IReadOnlyDictionary<string, string> stringClaims)
    {
        GameKey = CheckKey(gameKey, nameof(gameKey));
        EnvironmentKey = CheckKey(environmentKey, nameof(environmentKey));
        ArgumentOutOfRangeException.ThrowIfNegative(accountId);
        ArgumentNullException.ThrowIfNull(booleanClaims);
        ArgumentNullException.ThrowIfNull(longIntegerClaims);
        ArgumentNullException.ThrowIfNull(stringClaims);
        AccountId = accountId;
        SessionId = sessionId;
        GenerationTimeMillis = generationTimeMillis;
        RefreshTimeMillis = refreshTimeMillis;
        ExpirationTimeMillis = expirationTimeMillis;
        BooleanClaims = booleanClaims;
        LongIntegerClaims = longIntegerClaims;
        StringClaims = stringClaims;
    }

    [PirroField(0, "g")]
    public string GameKey { get; }

    [PirroField(1, "e")]
    public string EnvironmentKey { get; }

    [PirroField(2, "a")]
    public long AccountId { get; }

    [PirroField(3, "s")]
    public Guid SessionId { get; }

    [PirroField(4, "n")]
    public long GenerationTimeMillis { get; }

    [PirroField(5, "r")]
    public long RefreshTimeMillis { get; }

    [PirroField(6, "x")]
    public long ExpirationTimeMillis { get; }

    /// <summary>
    /// An empty set may be left out when written, since its serializer counts it as the default and
    /// gives an empty set back.
    /// </summary>
    [PirroField(10, "cb")]
    public IReadOnlySet<string> BooleanClaims { get; }

    [PirroField(11, "cl")]
    public IReadOnlyDictionary<string, long> LongIntegerClaims { get; }

    [PirroField(12, "cs")]
    public IReadOnlyDictionary<string, string> StringClaims { get; }

    /// <summary>
    /// Generated record equality would use the default comparer for the claims, which for ordinary
    /// sets and dictionaries compares references.
    /// </summary>
    public bool Equals(PirroAccessTokenFields? other) => other is not null
        && GetScalars() == other.GetScalars()
        && EqualityHelper.Equals(BooleanClaims, other.BooleanClaims)
        && EqualityHelper.Equals(LongIntegerClaims, other.LongIntegerClaims)
        && EqualityHelper.Equals(StringClaims, other.StringClaims);

    public override int GetHashCode() => HashCode.Combine(
        GetScalars(),
        EqualityHelper.GetHashCode(BooleanClaims),
        EqualityHelper.GetHashCode(LongIntegerClaims),
        EqualityHelper.GetHashCode(StringClaims));

    /// <summary>
    /// CheckText runs first and throws for a missing, blank or overlong key, so the predicate sees
    /// only texts of 1 to 10 characters.
    /// </summary>
    private static string CheckKey(string key, string name) =>
        ValidationObjects.Predicate0(ValidationHelper.CheckText(key, LongestKey, name))
            ? key
            : throw new ArgumentOutOfRangeException(name, "It must begin with a small letter and hold only small letters and digits.");

    /// <summary>
    /// Tuples compare part by part. A new plain field must be added here, or both equality and hash
    /// code will ignore it.
    /// </summary>
    private (string, string, long, Guid, long, long, long) GetScalars() =>
        (GameKey, EnvironmentKey, AccountId, SessionId, GenerationTimeMillis, RefreshTimeMillis, ExpirationTimeMillis);
}
