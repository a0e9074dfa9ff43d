using Microsoft.Data.Sqlite;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What all lists for the staff have in common.</summary>
internal static class StaffLists
{
    /// <summary>Which part of a list is wanted.</summary>
    /// <param name="most">Never more at once, whatever is asked for.</param>
    public static (int Skip, int Limit) Page(this Request request, int most) =>
        (Math.Max(0, request.Get(AdminKey.Skip, 0)), Math.Clamp(request.Get(AdminKey.Limit, most), 0, most));

    /// <summary>The player whom a list is about; null when it is about everybody.</summary>
    public static Account? Subject(this Request request) => request.Has(AdminKey.UserId) ? Staff.Target(request) : null;

    public static void AnswerRows(this Request request, IEnumerable<object?[]> rows) => request.Answer(0, new() { [AdminKey.Rows] = rows.ToArray<object?>() });

    /// <summary>Answers with the wanted part of what lies in the store.</summary>
    /// <param name="sql">Finds it by an index, in its order. It has its values from ?3 on.</param>
    public static void AnswerRows(this Request request, int most, string sql, Func<SqliteDataReader, object?[]> row, params ReadOnlySpan<object?> values)
    {
        var (skip, limit) = request.Page(most);
        request.AnswerRows(request.Session.Server.Store.Read($"{sql} LIMIT ?1 OFFSET ?2", row, [limit, skip, .. values]));
    }
}
