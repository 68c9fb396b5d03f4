/** How long a page waits before it closes or reloads, so that the user can read the message on the screen. */
export const MESSAGE_READING_MS = 1500
