namespace Ombrel.Tasks;

/// <summary>How work that a routine waited for has ended.</summary>
public class TaskResult
{
    /// <summary>None when the work succeeded.</summary>
    public Exception? Error { get; set; }
}

public class TaskResult<T> : TaskResult
{
    public T? Result { get; set; }
}
