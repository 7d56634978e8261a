/*
 * Adds the day "Played" to the players and creates a table that holds copies of saves as blobs,
 * sorted into slots. Down removes both, including the stored saves.
 */
using System;
using Microsoft.EntityFrameworkCore.Migrations;

#nullable disable

namespace Gridwise.Server.Data.Migrations.Sqlite
{
    /// <inheritdoc />
    public partial class Backups : Migration
    {
        /// <inheritdoc />
        protected override void Up(MigrationBuilder migrationBuilder)
        {
            // Null is allowed, so existing players need no default and simply have no day yet. A
            // DateOnly is stored as text with the year first, so comparing the texts also compares
            // the days.
            migrationBuilder.AddColumn<DateOnly>(
                name: "Played",
                table: "Players",
                type: "TEXT",
                nullable: true);

            // The save itself is in the row, so a query that needs only the days or file names
            // should leave out "Save".
            migrationBuilder.CreateTable(
                name: "Backups",
                columns: table => new
                {
                    Owner = table.Column<string>(type: "TEXT", nullable: false),
                    Slot = table.Column<string>(type: "TEXT", nullable: false),
                    File = table.Column<string>(type: "TEXT", nullable: false),
                    Day = table.Column<DateOnly>(type: "TEXT", nullable: false),
                    Save = table.Column<byte[]>(type: "BLOB", nullable: false)
                },
                constraints: table =>
                {
                    // A slot holds one backup per player. Filling it again means replacing the
                    // row, which limits the backups to the number of slots in use.
                    table.PrimaryKey("PK_Backups", x => new { x.Owner, x.Slot });
                    // Backups don't outlast their player: deleting the account deletes them as
                    // well.
                    table.ForeignKey(
                        name: "FK_Backups_Players_Owner",
                        column: x => x.Owner,
                        principalTable: "Players",
                        principalColumn: "Id",
                        onDelete: ReferentialAction.Cascade);
                });
        }

        /// <inheritdoc />
        protected override void Down(MigrationBuilder migrationBuilder)
        {
            migrationBuilder.DropTable(
                name: "Backups");

            // The days are lost, and after another Up they are null for everyone.
            migrationBuilder.DropColumn(
                name: "Played",
                table: "Players");
        }
    }
}
