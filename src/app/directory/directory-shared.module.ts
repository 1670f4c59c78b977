import { NgModule } from '@angular/core';
import { FormsModule, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { NearEndDirective } from '../ui/behaviours/near-end.directive';
import { ComponentsModule } from '../ui/components.module';

/** The controls that the directory's widgets are made of, for code that wants the whole set. */
@NgModule({
  imports: [NearEndDirective],
  exports: [
    ComponentsModule,
    FormsModule,
    MatInputModule,
    MatSelectModule,
    NearEndDirective,
    ReactiveFormsModule,
  ],
})
export class DirectorySharedModule {}
