/** The light build, without subtitles and copy protection, brings no types of its own. */
declare module 'hls.js/light' {
  export { default } from 'hls.js'
}
