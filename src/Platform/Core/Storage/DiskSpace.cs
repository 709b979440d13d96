namespace OmbrelNet.Framework;

/// <summary>Recognises a full disk, which each system reports by numbers of its own.</summary>
public static class DiskSpace
{
    private const int WindowsDiskFull = unchecked((int)0x80070070);
    private const int WindowsHandleDiskFull = unchecked((int)0x80070027);
    private const int UnixNoSpace = 28;
    private const int LinuxQuotaExceeded = 122;
    private const int MacQuotaExceeded = 69;

    public static bool IsExhausted(Exception error) => error is IOException
    {
        HResult: WindowsDiskFull or WindowsHandleDiskFull or UnixNoSpace or LinuxQuotaExceeded or MacQuotaExceeded,
    };
}
