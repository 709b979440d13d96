namespace Zodireru.Cdn;

/// <summary>A downloaded file as it came.</summary>
public sealed record CdnText(byte[] Text);
