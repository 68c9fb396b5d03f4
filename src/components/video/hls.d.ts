/**
 * The light build of hls.js lacks subtitles and copy protection, which the app doesn't need. It comes without types.
 */
declare module 'hls.js/light' {
  export { default } from 'hls.js'
}
