/** The light build of hls.js has no subtitles and copy protection, and no types of its own. */
declare module 'hls.js/light' {
  export { default } from 'hls.js'
}
