import { DEFAULT_DOMAIN } from "../../components/Component_DomainContainer";
import { isLogOpen } from "../../runtime/messageLog";
import type { GalleryRecord } from "../../runtime/records";
import { lcs } from "../../runtime/texts";
import { drawSceneCard, storeSlotThumbnail } from "../../runtime/thumbnails";
import { GameManager, RecordManager, ResourceManager } from "../../services";
import type { Command } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";

// Variables in which the operations of "gs.Script" store their results. The game's common events read these variables.

const logOpened = { scope: 1, domain: DEFAULT_DOMAIN, index: 1 };
const currentCharacter = { scope: 1, domain: DEFAULT_DOMAIN, index: 1 };
const galleryImage = { scope: 1, domain: 0, index: 0 };
const galleryThumbnail = { scope: 0, index: 0 };
const NO_THUMBNAIL = " ";

const readLocalNumber = (interpreter: Component_CommandInterpreter, index: number): number =>
  interpreter.numberValueOf({ scope: 0, index });

/** Stores the name of the speaking character in a global text variable. */
function storeCurrentCharacterName(interpreter: Component_CommandInterpreter): void {
  const name = lcs(interpreter.scene.currentCharacter?.name ?? "");
  interpreter.setStringValueTo(currentCharacter, name);
}

/** Stores in a global switch whether the message log is open. */
function storeLogOpened(interpreter: Component_CommandInterpreter): void {
  interpreter.setBooleanValueTo(logOpened, isLogOpen());
}

/**
 * Shows the thumbnail of a save slot in a picture or, without a thumbnail, the name of the scene. An empty slot shows
 * nothing.
 */
function showSaveSlotImage(interpreter: Component_CommandInterpreter): void {
  const number = readLocalNumber(interpreter, 0);
  const index = readLocalNumber(interpreter, 3) - 1;
  const { saveGameSlots } = GameManager;
  const slot = saveGameSlots[index];
  const picture = interpreter.scene.pictures[number];
  if (!picture || !("image" in picture)) {
    console.error(`[gs.Script] showSaveSlotImage: there is no picture ${number}; nothing is shown`);
    return;
  }
  picture.image = slot?.date ? slot.image || drawSceneCard(slot.scene) : "";
  if (picture.image) storeSlotThumbnail(index, picture.image);
  // Load the thumbnails of all pages, so that they appear at once when the player changes the page.
  saveGameSlots.forEach(({ image }) => {
    if (image) ResourceManager.getOptionalBitmap(image);
  });
}

/** Stores the name of a gallery picture in a global text variable; empty while the picture is locked. */
function storeGalleryImageName(interpreter: Component_CommandInterpreter): void {
  const name = findUnlockedPicture(readLocalNumber(interpreter, 2))?.graphic?.name ?? "";
  interpreter.setStringValueTo(galleryImage, name);
}

/**
 * Stores the name of a gallery thumbnail in a local text variable. Also switches `scene.pictures` to the pictures of
 * the default object domain.
 */
function storeGalleryThumbName(interpreter: Component_CommandInterpreter): void {
  interpreter.scene.behavior.changePictureDomain(DEFAULT_DOMAIN);
  const picture = findUnlockedPicture(readLocalNumber(interpreter, 3));
  interpreter.setStringValueTo(galleryThumbnail, picture?.thumb?.name ?? NO_THUMBNAIL);
  // Preload the full-size picture: a tap on the thumbnail must not lead to a black screen.
  if (picture?.graphic?.name) ResourceManager.getOptionalBitmap(`Graphics/Pictures/${picture.graphic.name}`);
}

function findUnlockedPicture(slot: number): GalleryRecord | undefined {
  const record = RecordManager.cgGalleryArray.find((candidate) => candidate.slot === slot);
  return record && GameManager.globalData.cgGallery[record.index]?.unlocked ? record : undefined;
}

const operations = new Map(
  Object.entries({
    storeCurrentCharacterName,
    storeLogOpened,
    showSaveSlotImage,
    storeGalleryImageName,
    storeGalleryThumbName,
  }),
);

/** Runs the operation that `script` names. The text is never run as code. */
function commandScript(this: Command<{ script: string }>): void {
  const name = this.params.script.trim();
  const operation = operations.get(name);
  if (operation) operation(this.interpreter);
  else console.error(`[gs.Script] there is no operation "${name}"; nothing is run`);
}

export const scriptCommands = { "gs.Script": commandScript };
