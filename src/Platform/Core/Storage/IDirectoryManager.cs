namespace OmbrelNet.Framework;

/// <summary>The folders that the system provides.</summary>
public interface IDirectoryManager
{
    IDirectory Persistent { get; }

    IDirectory Temporary { get; }

    /// <summary>Where the program itself lies: for reading only.</summary>
    IDirectory Data { get; }

    /// <summary>The content that ships with the program: for reading only.</summary>
    IDirectory Streaming { get; }
}
