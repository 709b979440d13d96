using Kelvar.Engine;

namespace Kelvar;

/// <summary>How many eggs a nest holds, between the buttons that take one out and put one in.</summary>
public sealed partial class HatchingQueue : Component
{
    [Authored] private Button _removeButton;
    [Authored] private Label _count;
    [Authored] private Label _addCapacity;

    public void SetQueue(int count) => (GameObject.Active, _count.Text) = (true, Numbers.Times(count));

    public void EnableRemove(bool enable) => _removeButton.Interactable = enable;

    /// <param name="count">How many more the player could pay for.</param>
    public void EnableAdd(int count) => _addCapacity.Text = Numbers.Write(count);

    public void ClearView() => GameObject.Active = false;
}
