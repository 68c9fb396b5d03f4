export { useShare, type Share, type ShareOptions, type ShareSheet } from './useShare'
export { shareHref, tilesOf, type ShareSubject, type ShareTile } from './message'
