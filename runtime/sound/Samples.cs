using NVorbis;

namespace Velmora.Runtime;

/// <summary>An unpacked sound: 16-bit values, those of all channels side by side.</summary>
internal sealed record Samples(short[] Values, int Channels, int Rate)
{
    public static Samples Read(Stream ogg)
    {
        using var reader = new VorbisReader(ogg, closeOnDispose: false);
        short[] values = new short[reader.TotalSamples * reader.Channels];
        float[] part = new float[reader.SampleRate * reader.Channels];
        int done = 0;
        for (int n; (n = reader.ReadSamples(part, 0, Math.Min(part.Length, values.Length - done))) > 0; done += n)
        {
            for (int i = 0; i < n; i++)
            {
                values[done + i] = (short)(Math.Clamp(part[i], -1, 1) * short.MaxValue);
            }
        }

        return new Samples(done == values.Length ? values : values[..done], reader.Channels, reader.SampleRate);
    }
}
