/*
 * Runs a whole test game to the end of its start, then creates battle music players and reads the
 * audio manager's list of active sources to see what they begin. A player takes its choice from
 * the shared battle and exploration models, so these are set before it is created or played.
 */
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Assets;

public sealed class BattleMusicTests
{
    [Fact]
    public void A_battle_begins_with_its_landscapes_music_and_a_great_dragon_and_the_end_of_a_chapter_get_their_own_with_the_board()
    {
        using var game = new TestGame();
        game.Start();
        var isReady = false;
        TestGame.Application.AppInitDone.ConnectOnce(() => isReady = true);
        game.RunUntil(() => isReady);
        ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type = BattleType.Alpha;
        var audio = ApplicationFacade.GetManager<AudioManager>();

        // An arena battle begins in the village, by its harbour.
        ApplicationFacade.GetManager<GlobalMusicManager>().PlayAmbience(AudioEventLibrary.Find("music/harbour")!, 0);

        var player = Templates.Get<BattleMusicPlayer>("BattleMusic").Instantiate();
        Assert.Contains("music/battle_forest", audio.ListActiveSources());
        // The harbour need not stop at once; the game runs on until it has left the list.
        game.RunUntil(() => !audio.ListActiveSources().Contains("music/harbour", StringComparison.Ordinal));
        ApplicationFacade.GetEventBus<AudioEventBus>().PlayMusic.Invoke();
        Assert.Contains("music/alpha", audio.ListActiveSources());

        var map = ApplicationFacade.GetModel<ExplorationModelV2>();
        // Moves to the last node of the chapter. There only the exploration battle gets the boss
        // music, while an arena battle at the same node does not.
        map.ExplorationState!.CurrentNodeIndex = map.GetCurrentChapterData()!.Nodes!.Count - 1;
        foreach (var type in new[] { BattleType.PvP, BattleType.Exploration })
        {
            ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type = type;
            Templates.Get<BattleMusicPlayer>("BattleMusic").Instantiate().Play();
            Assert.Equal(type == BattleType.Exploration, audio.ListActiveSources().Contains("music/boss", StringComparison.Ordinal));
        }

        // Without any region music every index is too high, which must end in a reported error and
        // not in an exception.
        player.RegionMusic.Clear();
        player.Play();
        Assert.Equal(["Current region index exceeds assigned audio events!"], game.TakeErrors());
    }
}
