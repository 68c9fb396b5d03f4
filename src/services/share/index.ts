export { useShare, type Share, type ShareOptions, type ShareSheet } from './useShare'
export { passWechat } from './wechat'
export { shareHref, type ShareSubject, type ShareTile } from './message'
