import { type Api, ok, type RequestContext } from '../api.ts';
import { getById } from '../lists.ts';
import { sortByQuery } from '../paging.ts';
import { createPdf } from '../pdf.ts';

const findOwnPayrolls = ({ data, me }: RequestContext) =>
  data.payrolls.filter((each) => each.user_id === me.id);

export function addPayrollRoutes(api: Api) {
  const path = '/api/v3/financial/payrolls';

  api.on('GET', path, { sort: ['month'] }, (context) => {
    const payrolls = findOwnPayrolls(context);
    const total = payrolls.reduce((sum, each) => sum + each.gross_salary, 0);
    return ok({ payrolls: sortByQuery(payrolls, context.query) }, { meta: { total } });
  });
  api.on('GET', `${path}/:id/download`, { query: ['path'] }, (context) => {
    const payroll = getById(findOwnPayrolls(context), Number(context.params.id), 'payroll');
    const pdf = createPdf(`Lön ${payroll.month}: ${payroll.gross_salary} kr`);
    return context.reply.type('application/pdf').send(pdf);
  });
}
