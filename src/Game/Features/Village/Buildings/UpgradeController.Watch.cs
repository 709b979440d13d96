using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <content>Watches running upgrades, and has the server finish them when their time is up.</content>
public sealed partial class UpgradeController
{
    private const float Step = 1;

    /// <summary>Set when the server has found an upgrade not done yet: its clock is a little behind ours.</summary>
    private bool _wasTooEarly;

    /// <summary>Every new state of the village brings a new watch. Those of older states end without a word.</summary>
    private void QueueValidateUpgrade(BuildingsStateData.Assignment assignment) => RuntimeHook.StartRoutine(Watch(assignment));

    private IEnumerator Watch(BuildingsStateData.Assignment assignment)
    {
        var type = (BuildingType)assignment.AssignedBuilding;
        var level = BuildingUtil.GetLevel(type) + 1;
        if (BuildingUtil.GetNextLevel(type)?.Upgrade is not { } next)
        {
            yield break;
        }

        while (_wasTooEarly || BuildingUtil.GetTimeLeft(assignment, next) > 0)
        {
            _wasTooEarly = false;
            yield return new WaitForSeconds(Step);
        }

        if (Player.BuildingsState.WorkAssignments.Contains(assignment))
        {
            SendValidateUpgradeBuildingRequest(type, level);
        }
    }

    private void SendValidateUpgradeBuildingRequest(BuildingType type, int level)
    {
        if (BuildingCommands.ValidateUpgrade(type) is not { } request)
        {
            return;
        }

        request.ExpectedLevel = level;
        var promise = Backend.ValidateUpgradeBuilding(request);
        promise.AddFailed(error =>
            NetworkUtil.HandleErrorWithRetry(error, () => SendValidateUpgradeBuildingRequest(type, level), inBootstrap: false));
        promise.AddFulfilled(answer =>
        {
            _wasTooEarly = answer.BuildingsState.WorkAssignments.Exists(worker => worker.AssignedBuilding == (int)type);
            FinishUpgrade(answer.BuildingsState, answer.BuildingParameters);
        });
    }
}
