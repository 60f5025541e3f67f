"""Pieces of maps on a half-metre grid.

Every piece stands on z = 0 with the middle of its foot at the origin and looks along +Y. `Piece.block` and
`Piece.ramp` add the simple shapes that bodies and shots meet; they go into the piece's template.
Cover is 1.1 m or full height, steps are 0.25 m, doors 2.2 m, a storey 3 m.
"""

from bank import balustrade, bank_corner, bank_door, bank_wall, bank_window, coin, coin_column, column, counter, glass_roof, gold_pile, hedge, money_cart, pediment, vault_door, vault_wall
from cover import barrel, container, crate, drum, fence, railing, sacks
from drafting import (big_pencil, book, compasses, cutter, desk_lamp, eraser, mug, paper_ball, pencil, pencil_cup, pin, plan_box, plan_door, plan_floor, plan_hexagon, plan_stairs, plan_wall, plan_window, room, ruler,
                      set_square, sharpener, tape)
from farm import barn, barn_light, corn, hay_bale, hay_stack, hay_wall, log_pile, pumpkins, sails, scarecrow, shed, silo, tractor, windmill, wood_stairs
from forest import boulder, cabin, campfire, cliff, fallen_trunk, fern, fir, mushrooms, old_tree, stone, stump, tent
from hideout import barricade, bunting, couch, fire_drum, flag_strip, lamp_string, mast, rug, work_light, workbench
from houses import house, lit_window
from nature import birds, clouds, cypress, hills, planter, rock, stars, tree
from storeys import awning, floor, landing, parapet, stairs
from street import bench, lamp, sign, stall, well
from subway import (CITY, HOLIDAY, JUICE, buffer_stop, hall_ceiling, hall_wall, kiosk, line_map, line_sign, pillar, place_sign, poster, station_clock, station_portal, station_wall, ticket_gate, ticket_machine, train)
from tower import water_tower
from vehicles import cart, van
from walls import corner, gate, wall, wall_arch, wall_door, wall_gate, wall_half, wall_window

PIECES = dict(
    Wall4=wall(4.0, patches=5), Wall4Whole=wall(4.0, patches=1), Wall4Worn=wall(4.0, patches=9), Wall2=wall(2.0), WallHalf2=wall_half(2.0), WallHalf4=wall_half(4.0), WallWindow=wall_window, WallDoor=wall_door, WallArch=wall_arch, WallGate=wall_gate, Gate=gate,
    Corner=corner(), CornerLow=corner(1.25), Floor4=floor(4.0, 4.0), Stairs12=stairs(12), Stairs4=stairs(4), Landing=landing,
    Parapet2=parapet(2.0), Parapet4=parapet(4.0), Awning=awning(4.0), Crate=crate, Barrel=barrel, Drum=drum, Sacks=sacks, Container=container, Fence=fence,
    Railing=railing, Van=van, Cart=cart, Tree=tree, Cypress=cypress, Planter=planter, RockLarge=rock(1.2, 0.95), RockSmall=rock(0.5, 0.7), Lamp=lamp,
    Bench=bench, Sign=sign, Stall=stall, Well=well, WaterTower=water_tower, Hills=hills, Clouds=clouds, Stars=stars, Birds=birds,
    HouseNarrow=house(6.0, 5.0, 2, wall="Rose"), HouseWide=house(10.0, 5.0, 2, shop=True), HouseFlat=house(8.0, 5.0, 2, gable=False, wall="Chalk"),
    HouseTall=house(6.0, 5.0, 3, wall="Ochre", balcony=True),
    LitWindow=lit_window, Workbench=workbench, LampString=lamp_string(6.0), Bunting=bunting(9.8), Couch=couch, Mast=mast, FlagStrip=flag_strip, Rug=rug, FireDrum=fire_drum, Barricade=barricade, WorkLight=work_light,
    Barn=barn, BarnLight=barn_light, Windmill=windmill, Sails=sails, Silo=silo, HayBale=hay_bale, HayWall=hay_wall, HayStack=hay_stack, Corn=corn, Tractor=tractor, LogPile=log_pile, Scarecrow=scarecrow,
    Shed=shed, Pumpkins=pumpkins, WoodStairs12=wood_stairs,
    PlanWall2=plan_wall(2.0), PlanWall4=plan_wall(4.0), PlanDoor=plan_door, PlanWindow=plan_window, PlanFloor4=plan_floor(4.0, 4.0), PlanFloor2=plan_floor(2.0, 2.0), PlanFloor6=plan_floor(6.0, 6.0), PlanStairs=plan_stairs,
    PlanLow2=plan_box(2.0, 0.4, 1.1), PlanLow4=plan_box(4.0, 0.4, 1.1), PlanBox=plan_box(1.1, 1.1, 1.1), PlanPillar=plan_box(1.1, 1.1, 2.4), PlanPillar3=plan_box(0.5, 0.5, 3.0), PlanRail2=plan_box(2.0, 0.15, 1.1), PlanHexagon=plan_hexagon,
    Ruler=ruler, Pencil=pencil, Compasses=compasses, Eraser=eraser, Sharpener=sharpener, Tape=tape, Pin=pin, Mug=mug, PencilCup=pencil_cup, DeskLamp=desk_lamp, Room=room,
    BigPencil=big_pencil, SetSquare=set_square, Book=book, Cutter=cutter, PaperBall=paper_ball,
    BankWall=bank_wall, BankWindow=bank_window, BankDoor=bank_door, BankCorner=bank_corner, Column=column, Pediment=pediment, Coin=coin, CoinColumn=coin_column, GlassRoof=glass_roof, Counter=counter, VaultDoor=vault_door,
    VaultWall=vault_wall, GoldPile=gold_pile, MoneyCart=money_cart, Hedge=hedge, Balustrade2=balustrade(2.0), Balustrade4=balustrade(4.0),
    Fir=fir(4.6, 1.5), FirTall=fir(8.0, 2.1), OldTree=old_tree, Boulder=boulder, Stone=stone, Cliff=cliff, FallenTrunk=fallen_trunk, Stump=stump, Mushrooms=mushrooms, Fern=fern, Tent=tent,
    Campfire=campfire, Cabin=cabin,
    StationWall=station_wall, StationPortal=station_portal, HallWall=hall_wall(place_sign), HallWallMap=hall_wall(line_map), HallCeiling=hall_ceiling, Pillar=pillar, Train=train, TicketGate=ticket_gate, TicketMachine=ticket_machine, Kiosk=kiosk,
    BufferStop=buffer_stop, StationClock=station_clock, LineSign=line_sign, PosterCity=poster(CITY), PosterHoliday=poster(HOLIDAY), PosterJuice=poster(JUICE),
)

# What shots and steps on a piece sound like; everything else is stone.
SURFACES = {name: surface for surface, names in dict(
    Wood="""Gate Barricade Crate Barrel Fence Cart Stall Sign Bench Landing Workbench Awning Couch Mast Barn WoodStairs12 Shed LogPile Scarecrow FallenTrunk Stump OldTree Cabin Tree Cypress Fir FirTall Ruler Pencil BigPencil
            PlanWall2 PlanWall4 PlanDoor PlanWindow PlanFloor2 PlanFloor4 PlanFloor6 PlanStairs PlanLow2 PlanLow4 PlanBox PlanPillar PlanPillar3 PlanRail2 PlanHexagon Book PaperBall SetSquare""",
    Metal="""FireDrum WorkLight Drum Container Railing Van Lamp WaterTower Silo Tractor Train TicketGate TicketMachine Kiosk BufferStop VaultDoor VaultWall GoldPile Compasses Sharpener Pin Cutter""",
    Earth="Sacks HayBale HayWall HayStack Corn Pumpkins Hedge Planter Tent MoneyCart Mushrooms Eraser Tape",
).items() for name in names.split()}
