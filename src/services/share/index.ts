export { useShare, type Share, type ShareOptions, type ShareSheet } from './useShare'
export { requireWechat } from './wechat'
export { buildShareUrl, type ShareSubject, type ShareTile } from './message'
