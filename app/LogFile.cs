using System.Text;

namespace Velmora.App;

/// <summary>The log on the disk. A full file is put aside under the next number, and the oldest goes.</summary>
internal sealed class LogFile : IDisposable
{
    private const long Full = 1 << 20;
    private const int Kept = 3;
    private readonly Lock gate = new();
    private readonly string folder;
    private StreamWriter? writer;

    public LogFile(string folder)
    {
        this.folder = folder;
        writer = Open();
    }

    /// <summary>From any thread. A disk that refuses the line must not stop the game.</summary>
    public void Write(string line)
    {
        lock (gate)
        {
            try
            {
                if (writer?.BaseStream.Length > Full)
                {
                    writer.Dispose();
                    PutAside();
                    writer = Open();
                }

                writer?.WriteLine(line);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                writer = null;
            }
        }
    }

    public void Dispose()
    {
        lock (gate)
        {
            writer?.Dispose();
            writer = null;
        }
    }

    private string Name(int number) => Path.Combine(folder, number == 0 ? "game.log" : $"game.{number}.log");

    private StreamWriter Open() => new(Name(0), append: true, new UTF8Encoding(false)) { AutoFlush = true };

    private void PutAside()
    {
        for (int i = Kept - 1; i >= 0; i--)
        {
            if (File.Exists(Name(i)))
            {
                File.Move(Name(i), Name(i + 1), overwrite: true);
            }
        }
    }
}
