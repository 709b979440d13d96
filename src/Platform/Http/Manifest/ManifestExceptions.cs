namespace OmbrelNet.WebServices;

/// <summary>The list of the downloadable files could not be had.</summary>
public abstract class ManifestException(string message, Exception? inner = null) : Exception(message, inner);

public sealed class ManifestFetchFailedException(Exception inner) : ManifestException("Failed to get the manifest.", inner);

public sealed class ManifestNoAssetsException() : ManifestException("There seems to be no uploaded assets.");

public sealed class ManifestParseFailedException(Exception inner) : ManifestException("Failed to parse the manifest.", inner);

public sealed class ManifestServerErrorException(long responseCode) : ManifestException($"HTTP/1.1 {responseCode}")
{
    public long ResponseCode { get; } = responseCode;
}

public sealed class ManifestTooManyTagsException(int count) : ManifestException($"There are {count} tags and only 3 are supported.");

public sealed class ManifestUnauthorizedException()
    : ManifestException("The request is not authorized, most likely due to a wrong private key.");
