/** The endpoints that add lessons and short videos to the user's favorites, and remove them. */

import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { addFavorites, removeFavorite, type FavoriteItem } from '../database/account/favorites'

/** The values of the field `type` in requests. Short videos are sent as `video` or `excellentVideo`. */
const FAVORITE_TYPES = ['course', 'article', 'audio', 'video', 'publicLecture', 'excellentArticle', 'excellentVideo']

function getRequestedFavorite({ fields }: Call): FavoriteItem {
  const { type } = fields
  const id = Number(fields.id)
  if (!id || !FAVORITE_TYPES.includes(type)) throwRejection('内容不存在')
  return { type, id }
}

export default defineEndpoints({
  addFavorites: (call) => {
    const { userId } = call.requireUser()
    addFavorites(call.db, userId, [getRequestedFavorite(call)])
    return true
  },
  removeFavorites: (call) => {
    const { userId } = call.requireUser()
    removeFavorite(call.db, userId, getRequestedFavorite(call))
    return true
  },
})
