/*
 * Creates the SQLite table of measurements, which are named events with parameters that belong to
 * a player. The time of the event and the time of its receipt are kept apart: the first is part of
 * the key, and the second has indexes for reading by arrival. Down drops the table with all
 * measurements.
 */
using System;
using Microsoft.EntityFrameworkCore.Migrations;

#nullable disable

namespace Gridwise.Server.Data.Migrations.Sqlite
{
    /// <inheritdoc />
    public partial class Measurements : Migration
    {
        /// <inheritdoc />
        protected override void Up(MigrationBuilder migrationBuilder)
        {
            migrationBuilder.CreateTable(
                name: "Measurements",
                columns: table => new
                {
                    Owner = table.Column<string>(type: "TEXT", nullable: false),
                    Time = table.Column<DateTime>(type: "TEXT", nullable: false),
                    Name = table.Column<string>(type: "TEXT", nullable: false),
                    Parameters = table.Column<string>(type: "TEXT", nullable: false),
                    Received = table.Column<DateTime>(type: "TEXT", nullable: false)
                },
                constraints: table =>
                {
                    // A player can have one measurement per point in time. A repeated one is
                    // therefore refused by the key, and two different ones need different times,
                    // even if their names differ.
                    table.PrimaryKey("PK_Measurements", x => new { x.Owner, x.Time });
                    table.ForeignKey(
                        name: "FK_Measurements_Players_Owner",
                        column: x => x.Owner,
                        principalTable: "Players",
                        principalColumn: "Id",
                        onDelete: ReferentialAction.Cascade);
                });

            // Finds what came from one player in a span of time, for which the key is no use
            // because it holds the event's own time.
            migrationBuilder.CreateIndex(
                name: "IX_Measurements_Owner_Received",
                table: "Measurements",
                columns: new[] { "Owner", "Received" });

            // Serves the same search across all players, which the index above can't, since it
            // begins with the owner.
            migrationBuilder.CreateIndex(
                name: "IX_Measurements_Received",
                table: "Measurements",
                column: "Received");
        }

        /// <inheritdoc />
        protected override void Down(MigrationBuilder migrationBuilder)
        {
            // Both indexes go with the table.
            migrationBuilder.DropTable(
                name: "Measurements");
        }
    }
}
