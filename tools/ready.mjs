// Comes before every command that needs packages, so that each works in a fresh copy of the project.
import { ensurePackages } from "./setup.mjs";

ensurePackages();
