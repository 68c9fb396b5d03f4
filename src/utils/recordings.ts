/**
 * Returns the part of a recording's URL that identifies it. The query is different in each response, because it
 * contains a new signature.
 */
export const getRecordingPath = (url?: string | null): string => url?.split(/[?#]/)[0] ?? ''
