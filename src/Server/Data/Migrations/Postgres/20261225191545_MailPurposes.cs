/*
 * Adds a purpose to the recorded mails and removes measurements whose "value" PostgreSQL can't
 * read as a number. The pattern only picks candidates, and the cast decides: "value": "12" is
 * picked but stays, while "value": "abc" fails and its row is deleted. Each cast has its own block
 * with an exception handler, so a failure undoes that block alone and the loop goes on.
 */
using Microsoft.EntityFrameworkCore.Migrations;

#nullable disable

namespace Gridwise.Server.Data.Migrations.Postgres
{
    /// <inheritdoc />
    public partial class MailPurposes : Migration
    {
        /// <inheritdoc />
        protected override void Up(MigrationBuilder migrationBuilder)
        {
            // Mails recorded before get 0, which is MailPurpose.Welcome, so they count towards
            // that purpose.
            migrationBuilder.AddColumn<int>(
                name: "Purpose",
                table: "Mails",
                type: "integer",
                nullable: false,
                defaultValue: 0);

            // Earlier versions took amounts that are none, and one of them ends every question that adds them up.
            migrationBuilder.Sql("""
                DO $$
                DECLARE one record;
                BEGIN
                    FOR one IN SELECT "Owner", "Time", "Parameters" FROM "Measurements" WHERE "Parameters"::text ~ '\\u(0000|[dD][89a-fA-F])|"value"\s*:\s*("|[-+.0-9]+[eE][-+]?[0-9]{4})' LOOP
                        BEGIN
                            PERFORM CAST(one."Parameters" ->> 'value' AS NUMERIC);
                        EXCEPTION WHEN OTHERS THEN
                            DELETE FROM "Measurements" WHERE "Owner" = one."Owner" AND "Time" = one."Time";
                        END;
                    END LOOP;
                END $$
                """);
        }

        /// <inheritdoc />
        protected override void Down(MigrationBuilder migrationBuilder)
        {
            // Takes back the column only. The measurements that Up deleted don't return.
            migrationBuilder.DropColumn(
                name: "Purpose",
                table: "Mails");
        }
    }
}
