export { waitForImage, loadAvatar, loadPicture, ImageLoadError } from './loading'
export { drawPng, elementToPng, preloadElementToPng } from './png'
export { clearPoster, storePoster } from './poster'
export { savePicture } from './saving'
