import type { FastifyInstance } from 'fastify'
import { mallItems } from './mall'
import { drawMallPicture } from './mall-pictures'

// The app displays the mall's page in a sandbox that can't load pictures of this server. That's why the page contains the
// pictures.
const items = mallItems.map(item => ({ ...item, picture: `data:image/svg+xml,${encodeURIComponent(drawMallPicture(item.images![0]!)!)}` }))

/** Page of a product in the merchant's online mall. The part of the URL after "#" contains the product's id. */
const page = `<!doctype html>
<html lang="zh">
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width">
  <title>线上商城</title>
  <style>
    body { margin: 0; color: #333; font: 16px/1.5 sans-serif; }
    img { display: block; width: 100%; aspect-ratio: 1; object-fit: cover; background: #f5f6f8; }
    main { padding: 16px 20px; }
    h1 { margin: 0; font-size: 20px; }
    b { color: #f15454; font-size: 26px; }
    s { margin-left: 8px; color: #767b85; }
  </style>
  <img alt="">
  <main><b></b><s></s><h1></h1></main>
  <script>
    const items = ${JSON.stringify(items)}
    const { id } = JSON.parse(new URLSearchParams(location.hash.split('?')[1]).get('query'))
    const { name, picture, price, originalPrice } = items.find(item => item.id === id)
    document.querySelector('img').src = picture
    document.querySelector('h1').textContent = name
    document.querySelector('b').textContent = '¥' + price / 100
    document.querySelector('s').textContent = '¥' + originalPrice / 100
  </script>
</html>`

export const addMallPage = (app: FastifyInstance) => void app.get('/h5/', (_, reply) => reply.type('text/html').send(page))
