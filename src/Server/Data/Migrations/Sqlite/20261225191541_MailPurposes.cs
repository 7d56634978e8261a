/*
 * Adds a purpose to the recorded mails, so that they can be counted separately by purpose, and
 * Down takes it away again.
 */
using Microsoft.EntityFrameworkCore.Migrations;

#nullable disable

namespace Gridwise.Server.Data.Migrations.Sqlite
{
    /// <inheritdoc />
    public partial class MailPurposes : Migration
    {
        /// <inheritdoc />
        protected override void Up(MigrationBuilder migrationBuilder)
        {
            // Existing rows get 0, the value of MailPurpose.Welcome, so the enum's numbers mustn't
            // be reassigned.
            migrationBuilder.AddColumn<int>(
                name: "Purpose",
                table: "Mails",
                type: "INTEGER",
                nullable: false,
                defaultValue: 0);
        }

        /// <inheritdoc />
        protected override void Down(MigrationBuilder migrationBuilder)
        {
            // The mails remain, but their purposes are lost.
            migrationBuilder.DropColumn(
                name: "Purpose",
                table: "Mails");
        }
    }
}
