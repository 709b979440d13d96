using System.Text;

namespace Kelvar.Core.Chains;

/// <summary>What the chain updater needs of a root chain.</summary>
public interface IChain
{
    string Name { get; }

    bool IsCompleted { get; }

    float TotalTime { get; }

    /// <summary>A flagged chain is updated once more, then left and dropped.</summary>
    bool IsFlaggedForRemoval { get; set; }

    void EnterStep();

    void Update(float deltaTime);

    void LeaveStep();

    void LogToBuilder(StringBuilder builder, int indent);
}
