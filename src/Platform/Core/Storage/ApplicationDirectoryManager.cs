/*
 * Provides the folders for device-wide and per-account data beneath the system's persistent and
 * temporary folders. The constructor opens the device folders first, since the user folders lie
 * inside them. The user folders follow the main account: for the identifier "42" they are ONET/42
 * and ONET/42/Cache in the persistent folder, and ONET/42 in the temporary one. A single event
 * announces a new set, and Dispose stops following the account.
 */
using System.ComponentModel;
using Kelvar.Engine;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IApplicationDirectoryManager))]
public sealed class ApplicationDirectoryManager : NotifyPropertyChanged, IApplicationDirectoryManager, IDisposable
{
    private const string Root = "ONET";
    private const string Cache = "Cache";

    private readonly IMainAccountInformation _account;
    private string? _identifier;

    [Inject]
    public ApplicationDirectoryManager(IDirectoryManager directoryManager, IMainAccountInformation mainAccountInformation)
    {
        _account = mainAccountInformation;
        SystemPersistent = directoryManager.Persistent;
        SystemTemporary = directoryManager.Temporary;
        DevicePersistent = Open(SystemPersistent, Root);
        DeviceCache = Open(DevicePersistent, Cache);
        DeviceTemporary = Open(SystemTemporary, Root);
        FollowAccount();
        _account.PropertyChanged += OnAccountChanged;
    }

    public IDirectory SystemPersistent { get; }

    public IDirectory SystemTemporary { get; }

    public IDirectory DevicePersistent { get; }

    public IDirectory DeviceCache { get; }

    public IDirectory DeviceTemporary { get; }

    public IDirectory UserPersistent { get; private set; } = NullDirectory.Instance;

    public IDirectory UserCache { get; private set; } = NullDirectory.Instance;

    public IDirectory UserTemporary { get; private set; } = NullDirectory.Instance;

    public void Dispose() => _account.PropertyChanged -= OnAccountChanged;

    /// <summary>A folder that cannot be made holds nothing, and nobody fails for it.</summary>
    private static IDirectory Open(IDirectory parent, string name)
    {
        try
        {
            return parent.Open(name, create: true);
        }
        catch (Exception error)
        {
            // A NullDirectory parent means that there is no real folder above, so one failure
            // isn't reported again for each folder below it.
            if (parent is not NullDirectory)
            {
                Log.Warning($"The folder {parent.Resolve(name)} cannot be used: {error.Message}");
            }

            return NullDirectory.Instance;
        }
    }

    private void OnAccountChanged(object? sender, PropertyChangedEventArgs e)
    {
        // By the convention of INotifyPropertyChanged, a null or empty name means that any
        // property may have changed.
        if (e.PropertyName is null or "" or nameof(IMainAccountInformation.Identifier))
        {
            FollowAccount();
        }
    }

    private void FollowAccount()
    {
        // Without a change the open folders are kept and no event is raised. At construction
        // without an account both sides are null, and the user folders stay NullDirectory.
        if (_account.Identifier == _identifier)
        {
            return;
        }

        _identifier = _account.Identifier;
        UserPersistent = _identifier is null ? NullDirectory.Instance : Open(DevicePersistent, _identifier);
        UserCache = _identifier is null ? NullDirectory.Instance : Open(UserPersistent, Cache);
        UserTemporary = _identifier is null ? NullDirectory.Instance : Open(DeviceTemporary, _identifier);
        RaisePropertyChanged("");
    }
}
