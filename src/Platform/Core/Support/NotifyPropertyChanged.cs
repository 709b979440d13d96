using System.ComponentModel;

namespace Ombrel.Support;

/// <summary>Base of what announces its changes by the name of the property. The empty name stands for several at once.</summary>
public class NotifyPropertyChanged : INotifyPropertyChanged
{
    public event PropertyChangedEventHandler? PropertyChanged;

    protected virtual void OnPropertyChanged(object sender, PropertyChangedEventArgs e) => PropertyChanged?.Invoke(sender, e);

    protected void RaisePropertyChanged(string name) => OnPropertyChanged(this, new PropertyChangedEventArgs(name));

    /// <summary>Stores the value and announces it, when it is another one.</summary>
    protected void Change<T>(ref T field, T value, string name)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            RaisePropertyChanged(name);
        }
    }
}
