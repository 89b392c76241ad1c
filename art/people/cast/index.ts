/*
 * Gathers the people in one object, so that the character pictures can pick a figure by key, such
 * as `cast.julius`.
 */
import { aliyah } from "./aliyah";
import { alvin } from "./alvin";
import { arvan } from "./arvan";
import { julius } from "./julius";
import { keira } from "./keira";
import { samuel } from "./samuel";
import { sebastian } from "./sebastian";
import { shinta } from "./shinta";
import { steven, stevenWithBag } from "./steven";

export const cast = { steven, stevenWithBag, aliyah, julius, arvan, shinta, alvin, sebastian, keira, samuel };
