/** Which recording an address names. Servers sign it anew in each answer, so what follows the path doesn't tell. */
export const recordingAt = (address?: string | null): string => address?.split(/[?#]/)[0] ?? ''
