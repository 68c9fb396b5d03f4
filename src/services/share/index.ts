export { useShare, type Share, type ShareOptions, type ShareSheet } from './useShare'
export { shareHref, type ShareSubject, type ShareTile } from './message'
