using Ombrel.Support;
using OmbrelNet.Utilities;
using Task = OmbrelNet.Utilities.Task;

namespace OmbrelNet.Authentication;

/// <summary>What the login runs after it has succeeded. Other libraries and the game add their own tasks.</summary>
[Service(typeof(PostLoginTasks))]
public class PostLoginTasks : TaskSequence
{
    public void CancelAndRemove(Task task)
    {
        Cancel();
        Remove(task);
    }
}
