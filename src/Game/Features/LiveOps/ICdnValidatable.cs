namespace Kelvar;

/// <summary>Something whose picture lies on the content server.</summary>
public interface ICdnValidatable
{
    string? OfferId { get; }

    string? OfferArt { get; }
}
