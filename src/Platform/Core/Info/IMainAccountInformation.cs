using System.ComponentModel;

namespace OmbrelNet.Framework;

/// <summary>The account that stands for the player: the first that any family of services has given.</summary>
public interface IMainAccountInformation : INotifyPropertyChanged
{
    Type? Backend { get; }

    string? Identifier { get; }
}

public interface IMainAccountInformationUpdater
{
    void Update(Type backend, string? identifier);
}

public static class MainAccountInformationUpdaterExtensions
{
    public static void Update<TBackend>(this IMainAccountInformationUpdater updater, string? identifier) =>
        updater.Update(typeof(TBackend), identifier);
}
