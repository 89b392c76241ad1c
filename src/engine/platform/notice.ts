const SHOWN_MS = 5000;

let notice: HTMLElement | null = null;

/**
 * Tells the player something over the picture, for a few seconds or, when the game cannot go on, for good. It takes
 * the place of the last notice, and taps go through it.
 */
export function showNotice(text: string, isFinal = false): void {
  notice?.remove();
  notice = document.createElement("div");
  notice.setAttribute("role", "alert");
  notice.textContent = text;
  notice.style.cssText =
    "position:fixed;left:50%;top:8%;transform:translateX(-50%);max-width:80%;padding:12px 20px;border-radius:8px;" +
    "background:rgba(30,30,36,0.92);color:white;font:18px/1.4 sans-serif;text-align:center;z-index:10;pointer-events:none";
  document.body.append(notice);
  if (!isFinal) setTimeout((shown: HTMLElement) => shown.remove(), SHOWN_MS, notice);
}
