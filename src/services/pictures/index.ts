export { loaded, loadFace, loadPicture, MissingPicture } from './loading'
export { canvasToPng, elementToPng, prepareElementToPng } from './png'
export { dropPoster, keepPoster } from './poster'
export { savePicture } from './saving'
