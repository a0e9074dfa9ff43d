/*
 * Checks how options are merged from the command line, the environment and the defaults published
 * with the program, and how the log rolls over. The option tests split one string into arguments
 * and hand Options.Read a lookup function in place of the real environment, so they leave the
 * process's own variables alone. Faulty input must end in a FormatException, whose message is
 * compared. The log test works on real files in a temporary folder.
 */
using Velmora.App;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;

namespace Velmora.Tests;

public class ProgramTests
{
    /// <summary>
    /// The data folder comes from the environment in these cases, since no line names one. An IPv6
    /// host loses its brackets: [::1]:4530 becomes host ::1 and port 4530.
    /// </summary>
    [Theory]
    [InlineData("--server=play.example:4530 --language=EN", "play.example", 4530, SystemLanguage.English)]
    [InlineData("--server=[::1]:4530", "::1", 4530, SystemLanguage.Vietnamese)]
    [InlineData("", "10.0.0.1", 99, SystemLanguage.Vietnamese)]
    public void The_command_line_wins_over_the_environment(string line, string host, int port, SystemLanguage language)
    {
        var options = Read(line, new() { ["VELMORA_SERVER"] = "10.0.0.1:99", ["VELMORA_LANGUAGE"] = "vi", ["VELMORA_DATA"] = "/tmp/some" });
        Assert.Equal((host, port, language, "/tmp/some"), (options.Server!.Game.Host, options.Server.Game.Port, options.Language, options.Data));
    }

    /// <summary>What ./publish put beside the program counts last.</summary>
    [Theory]
    [InlineData("", "", "play.example")]
    [InlineData("", "10.0.0.1:99", "10.0.0.1")]
    [InlineData("--server=other.example:4540", "10.0.0.1:99", "other.example")]
    public void A_published_game_knows_its_server(string line, string environment, string host) =>
        Assert.Equal(host, Options.Read(line.Split(' ', StringSplitOptions.RemoveEmptyEntries), name => name == "VELMORA_SERVER" ? environment : null, ["--server=play.example:4540"]).Server!.Game.Host);

    /// <summary>
    /// Without --web the address follows from the game port: localhost gets plain http one port up
    /// (4540 to 4541), the named host https two ports up (4542).
    /// </summary>
    [Theory]
    [InlineData("--server=localhost:4540", "http://localhost:4541/")]
    [InlineData("--server=play.example:4540", "https://play.example:4542/")]
    [InlineData("--server=play.example:4540 --web=https://web.example", "https://web.example/")]
    public void The_web_side_is_found_by_the_server(string line, string web) => Assert.Equal(web, Read(line, []).Server!.Web.ToString());

    /// <summary>The message begins with what the player has to change.</summary>
    [Theory]
    [InlineData("--server=nowhere")]
    [InlineData("--server=host:99999")]
    [InlineData("--server=host:1/path")]
    [InlineData("--language=fr")]
    [InlineData("--bench=nothing")]
    [InlineData("--simulate=many")]
    [InlineData("--seed=x")]
    [InlineData("--deck=/nowhere")]
    [InlineData("--pace=-1")]
    [InlineData("--season=0")]
    [InlineData("--hands=0")]
    [InlineData("--balances=ever")]
    [InlineData("--tournament=15,10,5,28")]
    [InlineData("--port=65534")]
    [InlineData("--certificate=/nowhere")]
    [InlineData("--administrator=me")]
    [InlineData("--support=me")]
    public void What_it_cannot_read_is_told(string line) => Assert.StartsWith($"{line.Split('=')[0]}: ", Assert.Throws<FormatException>(() => Read(line, [])).Message, StringComparison.Ordinal);

    /// <summary>
    /// The helper splits at spaces, so "--port 4540" arrives as two arguments and the complaint is
    /// about the first.
    /// </summary>
    [Theory]
    [InlineData("--colour=red", "Unknown option: --colour=red. --help lists them all.")]
    [InlineData("server=host:1", "Unknown option: server=host:1. --help lists them all.")]
    [InlineData("--port 4540", "Write it as --port=VALUE")]
    [InlineData("--data", "Write it as --data=VALUE")]
    public void What_is_no_option_is_told(string line, string message) => Assert.Equal(message, Assert.Throws<FormatException>(() => Read(line, [])).Message);

    [Fact]
    public void A_full_log_is_put_aside_and_the_oldest_goes()
    {
        string folder = Directory.CreateTempSubdirectory("log-").FullName;
        string line = new('x', 100_000);
        // About 10 MB goes in, enough to roll over several times. Leaving the block closes the log
        // before its files are read.
        using (var log = new LogFile(folder))
        {
            for (int i = 0; i < 100; i++)
            {
                log.Write($"{i} {line}");
            }
        }

        string[] files = [.. Directory.GetFiles(folder).Select(static f => Path.GetFileName(f)!).Order()];
        Assert.Equal(["game.1.log", "game.2.log", "game.3.log", "game.log"], files);
        // The newest entry must stand last in game.log; the numbered files hold older ones.
        Assert.StartsWith("99 ", File.ReadLines(Path.Combine(folder, "game.log")).Last(), StringComparison.Ordinal);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// A name missing from the dictionary gives null, as an unset variable does. Dropping empty
    /// entries turns "" into no arguments instead of one empty argument.
    /// </summary>
    private static Options Read(string line, Dictionary<string, string> environment) =>
        Options.Read(line.Split(' ', StringSplitOptions.RemoveEmptyEntries), environment.GetValueOrDefault);
}
