/*
 * Creates a view that turns JSON documents of answers into one row per question. 'Answers/' has 8
 * characters, so the survey's name starts at the 9th: 'Answers/Spring' gives 'Spring'. The view
 * stores nothing itself and follows later changes to "Documents".
 */
using Microsoft.EntityFrameworkCore.Migrations;

#nullable disable

namespace Gridwise.Server.Data.Migrations.Postgres
{
    /// <inheritdoc />
    public partial class Answers : Migration
    {
        /// <inheritdoc />
        protected override void Up(MigrationBuilder migrationBuilder)
        {
            // So the same SQL reads the answers to surveys in both databases.
            migrationBuilder.Sql("""
                CREATE VIEW "Answers" AS
                SELECT document."Owner", substr(document."Path", 9) AS "Survey", answer."key" AS "Question", answer."value" AS "Answer"
                FROM "Documents" AS document, json_each_text(document."Text"::json) AS answer
                WHERE substr(document."Path", 1, 8) = 'Answers/' AND document."Text" IS NOT NULL
                """);
        }

        /// <inheritdoc />
        protected override void Down(MigrationBuilder migrationBuilder)
        {
            // The answers stay in "Documents", so Up can create the view again without loss.
            migrationBuilder.Sql("DROP VIEW \"Answers\"");
        }
    }
}
