import {
  add,
  find,
  form,
  isChosen,
  missing,
  number,
  only,
  records,
  refuse,
  remove,
  text,
  type Request,
} from '../answers'
import { priceLists } from '../reference-data'

export const learningMaterials = records((school) =>
  priceLists(school)
    .flatMap(({ id: priceCategoryId, licensesIds }) =>
      licensesIds
        .slice(0, 5)
        .filter(({ completed }) => completed)
        .flatMap(({ id: licenseId }) => [
          {
            name: 'Lehrbuch',
            description: 'Mit allen Prüfungsfragen',
            price: '34.90',
            licenseId,
            priceCategoryId,
          },
          { name: 'Lern-App', description: 'Ein Jahr Zugang', price: '49.00', licenseId, priceCategoryId },
        ]),
    )
    .map((material, index) => ({ ...material, id: index + 1 })),
)

function read({ body }: Request) {
  const { name, description, price } = form(body, { name: text, description: text, price: number })
  if (!name) refuse({ name: missing })
  return { name, description: description ?? '', price: (price ?? 0).toFixed(2) }
}

export const materials = {
  ...only(['school-administrator', 'teacher'], {
    'GET /learning-materials': ({ school, query }) =>
      learningMaterials(school).filter((one) => isChosen(query.priceCategoryId, one.priceCategoryId)),
  }),
  ...only(['school-administrator'], {
    'POST /learning-materials': (request) => {
      const { school, body } = request
      const priceList = find(priceLists(school), body.priceCategoryId)
      const { id: licenseId } = find(priceList.licensesIds, body.licenseId)
      return add(learningMaterials(school), { ...read(request), licenseId, priceCategoryId: priceList.id })
    },
    'PUT /learning-materials/:id': (request) => {
      const { name, description } = read(request)
      return Object.assign(find(learningMaterials(request.school), request.params.id), { name, description })
    },
    'DELETE /learning-materials/:id': ({ school, params }) => remove(learningMaterials(school), params.id),
  }),
}
