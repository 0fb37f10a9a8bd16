export type FormValue =
  string | number | boolean | Blob | null | undefined | FormValue[] | { [field: string]: FormValue }

function append(form: FormData, name: string, value: FormValue) {
  if (value instanceof Blob) form.append(name, value)
  else if (Array.isArray(value)) value.forEach((item, index) => append(form, `${name}[${index}]`, item))
  else if (typeof value === 'object' && value !== null)
    for (const [field, item] of Object.entries(value)) append(form, `${name}[${field}]`, item)
  else if (value) form.append(name, value === true ? '1' : String(value))
}

/**
 * The multipart form of a record, nested ones included. Only filled-in values go in: the service takes a field that is left
 * out as emptied. A figure that may be 0 comes as a text. An update of a form with files travels as a POST that says "PUT".
 */
export function multipart(record: { [field: string]: FormValue }, method?: 'PUT'): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(record)) append(form, name, value)
  if (method) form.set('_method', method)
  return form
}

/** The same for staff and vehicles: there a list is one entry for each of its members, and yes is "true". */
export function flatMultipart(record: { [field: string]: FormValue }, method?: 'PUT'): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(record))
    if (Array.isArray(value)) for (const item of value) append(form, `${name}[]`, item)
    else append(form, name, value === true ? 'true' : value)
  if (method) form.set('_method', method)
  return form
}
