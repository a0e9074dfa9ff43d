using System.Text;
using System.Xml;

namespace Velmora.Client;

/// <summary>Reads string tables: a root, groups in it, and in them entries with a "name" and their text.</summary>
public static class StringTable
{
    private const int EntryDepth = 2;
    private static readonly XmlReaderSettings Strict = new() { DtdProcessing = DtdProcessing.Prohibit, IgnoreComments = true, IgnoreProcessingInstructions = true };

    /// <summary>
    /// Adds the entries of <paramref name="xml"/>; a later one replaces an earlier one with its key. False when the file has an error: only the
    /// entries before it are added.
    /// </summary>
    public static bool Add(Dictionary<string, string> table, string xml)
    {
        try
        {
            using var reader = XmlReader.Create(new StringReader(xml.TrimStart('\uFEFF')), Strict);
            while (reader.Read())
            {
                if (reader.NodeType == XmlNodeType.Element && reader.Depth == EntryDepth && reader.GetAttribute("name") is { } key)
                {
                    table[key] = InnerText(reader).Replace("\\n", "\n", StringComparison.Ordinal);
                }
            }

            return true;
        }
        catch (XmlException)
        {
            return false;
        }
    }

    private static string InnerText(XmlReader entry)
    {
        var text = new StringBuilder();
        while (!entry.IsEmptyElement && entry.Read() && entry.Depth > EntryDepth)
        {
            text.Append(entry.Value);
        }

        return text.ToString();
    }
}
