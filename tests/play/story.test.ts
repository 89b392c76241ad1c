import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, galleryMenu, settingsMenu, titleScreen } from "../../game/geometry";
import { Game, startPlaying, stopPlaying } from "./Game";
import { wasSaid } from "./inPage";

beforeAll(startPlaying);
afterAll(stopPlaying);

const firstDay = [
  "Main game. Eh, follow @steven.afk, ya…",
  "Mau. Makasih, ya.",
  "Ngaku. Gue belum punya teman di sini.",
  "Sedikit aja, Ko. Yang penting-penting.",
  "Iya, Ma. Aku pulang sekarang.",
  "Seru, Ma. Isi kelasku aneh-aneh.",
  "Biarin di sofa. Selimutin aja.",
  "Tidur. Besok sekolah lagi.",
];

it.each([
  {
    end: "at home, after the busy road",
    choices: [
      ...["Gue sibuk. Harus langsung pulang.", "Angkat telepon Mama.", "Iya, Ma. Aku pulang."],
      ...["Aku nggak akan ninggalin Mama. Tapi nggak bisa selalu Mama dulu.", "Ketuk pintunya. Minta maaf."],
    ],
    lastWords: "Selamat tidur, Ma.",
  },
  {
    end: "on the way to school, after the free road",
    choices: [
      ...["Nggak sibuk. Hari ini gue bisa.", "Jadi. Di rumah gue aja.", "Nggak sibuk, kok. Tanya aja."],
      ...["Menurut kamu sendiri gimana? Benar atau salah?", "Pertama, minta maaf dulu."],
    ],
    lastWords: "Alvin sudah menunggu.",
  },
])(
  "the story ends $end, and the menu leads back to the title",
  async ({ choices, lastWords }) => {
    const game = await Game.open();
    await game.press(titleScreen.buttons.start);
    await game.readUntil("Pak Gilbert");
    for (const choice of [...firstDay, ...choices]) await game.choose(choice);
    await game.skipUntil("the last line", wasSaid, lastWords);
    await game.frames(60);
    await game.page.mouse.down({ button: "right" });
    await game.frames(3);
    await game.page.mouse.up({ button: "right" });
    await game.arrive("Settings Menu");
    await game.press(settingsMenu.buttons.title);
    await game.frames(40);
    await game.press(confirmDialog.yes);
    await game.arrive("Title Screen");
    // Coming home on the first evening has unlocked a picture: the tenth of the gallery.
    await game.press(titleScreen.buttons.cg);
    await game.arrive("CG Gallery");
    await game.press(galleryMenu.buttons.page2);
    await game.frames(30);
    await game.press(galleryMenu.buttons.slot2);
    await game.arrive("CG Gallery Image");
    expect(game.errors).toEqual([]);
  },
  120_000,
);
