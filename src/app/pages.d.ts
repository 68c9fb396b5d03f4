/** Made by `build/pages.ts`. */
declare module 'virtual:pages' {
  type Table = Record<string, () => Promise<{ default: import('vue').Component }>>
  export const first: Table
  export const areas: Record<string, () => Promise<{ default: Table }>>
}
