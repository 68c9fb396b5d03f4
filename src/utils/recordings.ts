/**
 * Identifies a recording by its address. The query isn't part of it: servers put a new
 * signature into it in each response.
 */
export const getRecordingPath = (address?: string | null): string => address?.split(/[?#]/)[0] ?? ''
