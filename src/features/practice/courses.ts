/** The player's types of the audio courses in a class: those that belong to a learning day, and optional ones. */
export const CLASS_AUDIO_TYPE = { SCHEDULED: 12, ELECTIVE: 17 } as const
