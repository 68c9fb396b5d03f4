/** The backgrounds of posters that invite others to buy a product. The server draws them on request. */

import { findByKey } from '../core/lists'
import { drawInvitationPoster, type PosterFormat } from '../core/pictures/invitations'
import { createSvgResponse } from '../core/pictures/svg'
import { findProduct, type Product } from './products'

const POSTER_FORMATS = {
  small: { width: 580, height: 720, footerHeight: 204, hint: '长按识别二维码，和我一起学习' },
  large: { width: 654, height: 920, footerHeight: 156 },
} satisfies Record<string, PosterFormat>

export const getPosterUrl = (origin: string, format: keyof typeof POSTER_FORMATS, { id }: Product) =>
  `${origin}/invitations/${format}/${id}.svg`

/** Returns the picture for an address from `getPosterUrl`. `path` is the part after `/invitations/`. */
export function createPosterResponse(path: string): Response {
  const [formatName, fileName = ''] = path.split('/')
  const format = findByKey<PosterFormat>(POSTER_FORMATS, formatName)
  const product = findProduct(fileName.replace('.svg', ''))
  if (!format || !product) return new Response(null, { status: 404 })
  return createSvgResponse(drawInvitationPoster(product, format))
}
