using Ombrel.Pirro.Serialization;

namespace OmbrelNet.Framework;

/// <summary>Lets its bearer in to the services of the back-end.</summary>
[PirroType(51, "PirroAccessToken")]
public sealed record PirroAccessToken
{
    public PirroAccessToken(bool bypass, PirroAccessTokenFields fields)
    {
        ArgumentNullException.ThrowIfNull(fields);
        Bypass = bypass;
        Fields = fields;
    }

    [PirroField(0, "bypass")]
    public bool Bypass { get; }

    [PirroField(1, "fields")]
    public PirroAccessTokenFields Fields { get; }
}
