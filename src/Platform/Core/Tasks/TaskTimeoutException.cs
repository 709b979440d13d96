namespace OmbrelNet.Utilities;

/// <summary>Raised by the owner of a task whose time is up.</summary>
public class TaskTimeoutException(Type taskType, Exception? innerException = null)
    : Exception($"Task of type \"{taskType.Name}\" timed out.", innerException)
{
    public Type TaskType { get; } = taskType;
}
